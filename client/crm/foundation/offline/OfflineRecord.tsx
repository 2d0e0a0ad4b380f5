import { useSyncExternalStore } from 'react'
import { refusalCode } from '#client/core/http/requestErrors.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/foundation/offline/copy.ts'
import { syncOfflineEdit } from '#client/crm/foundation/offline/data.ts'
import { offlineCopy } from '#client/crm/foundation/offline/offlineCopy.ts'
import { offlineEdits } from '#client/crm/foundation/offline/offlineEdits.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { useReview } from '#client/ui/requests/useReview.ts'
import {
  OFFLINE_EDIT_LENGTHS,
  type OfflineEdit,
  type OfflineRecordItem,
} from '#common/crm/foundation/offline/offlinePack.ts'
import { recordKindLabel } from '#common/crm/records/recordLabels.ts'

interface OfflineRecordProps {
  item: OfflineRecordItem
  packId: string
  online: boolean
}

/** A record that somebody has taken along, with what they change of it. */
export function OfflineRecord({ item, packId, online }: OfflineRecordProps) {
  const t = useText()
  const { language } = useLanguage()
  const { id, title, customerName, kind, canEdit } = item
  const edit = useSyncExternalStore(offlineEdits.subscribe, () => offlineEdits.get(id))
  const begin = (operation: string) =>
    offlineEdits.change(
      id,
      operation === 'RENAME' || operation === 'NOTE'
        ? { operation, body: operation === 'RENAME' ? title : '' }
        : undefined,
    )
  const text = edit && {
    'aria-label': t('Offline change text'),
    value: edit.body,
    maxLength: OFFLINE_EDIT_LENGTHS[edit.operation],
    readOnly: !canEdit,
    onChange: ({ target }: { target: { value: string } }) => offlineEdits.change(id, { ...edit, body: target.value }),
  }
  return (
    <article className="flex flex-col gap-sm border-t border-grid py-md">
      <div className="flex flex-wrap items-center justify-between gap-sm">
        <div className="min-w-0 flex-1">
          {title ? (
            <strong className="flex">
              <bdi className="truncate">{title}</bdi>
            </strong>
          ) : (
            t('You may not read this record any more.')
          )}
          <span className="flex gap-xs text-muted">
            <span className="shrink-0">{recordKindLabel(kind, language)} ·</span>
            <bdi className="truncate">{customerName}</bdi>
          </span>
        </div>
        {(canEdit || edit) && (
          <Select value={edit?.operation ?? ''} onValueChange={begin}>
            <SelectTrigger aria-label={t('Offline edit')} className="w-auto">
              <SelectValue placeholder={t('Offline edit')} />
            </SelectTrigger>
            <SelectContent>
              <SelectItem value="NONE">—</SelectItem>
              {/* That of a quotation stands in its versions, as colleagues and customers have agreed to them. */}
              {(kind !== 'QUOTE' || edit?.operation === 'RENAME') && (
                <SelectItem value="RENAME" disabled={!canEdit || kind === 'QUOTE'}>
                  {t('Change title')}
                </SelectItem>
              )}
              <SelectItem value="NOTE" disabled={!canEdit}>
                {t('Add note')}
              </SelectItem>
            </SelectContent>
          </Select>
        )}
      </div>
      {edit?.operation === 'RENAME' && <Input {...text} />}
      {edit?.operation === 'NOTE' && <Textarea {...text} />}
      {edit && online && canEdit && <OfflineSync key={item.revision} item={item} packId={packId} edit={edit} />}
    </article>
  )
}

function OfflineSync({ item, packId, edit }: { item: OfflineRecordItem; packId: string; edit: OfflineEdit }) {
  const t = useText()
  const { id: record_id, revision } = item
  const sync = useGovernanceWrite('OFFLINE_SYNC')
  const [isReviewed, setIsReviewed] = useReview(edit)
  async function send() {
    // Without the title: browsers keep what a request is called.
    const done = await sync.run(syncOfflineEdit, { pack_id: packId, record_id, revision, ...edit, reviewed: true })
    if (!done) return
    offlineCopy.finish(done, edit)
    toast({ title: t('Your change is in the CRM') })
  }
  return (
    <div className="flex flex-col items-start gap-sm">
      <div className="flex min-h-touch items-center md:min-h-0">
        <Checkbox checked={isReviewed} disabled={sync.isLocked} onCheckedChange={setIsReviewed}>
          {t('I reviewed this change for synchronization.')}
        </Checkbox>
      </div>
      <GovernanceStatus write={sync} />
      <div className="flex flex-wrap gap-sm">
        <Button
          size="sm"
          busy={sync.request.isSending}
          disabled={!isReviewed || !edit.body.trim() || !!sync.request.open}
          onClick={() => void send()}
        >
          {t('Sync with conflict check')}
        </Button>
        {refusalCode(sync.problem) === 'STALE' && (
          <Button size="sm" variant="outline" onClick={() => void offlineCopy.renew(record_id)}>
            {t('Show the current version')}
          </Button>
        )}
      </div>
      <p className="type-caption text-muted">
        {t('If the record changed, prepare a fresh pack and compare your edit with the current version.')}
      </p>
    </div>
  )
}
