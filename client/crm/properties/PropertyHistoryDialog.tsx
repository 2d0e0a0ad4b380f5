import { useMemo, useSyncExternalStore } from 'react'
import { createLivePages } from '#client/core/data/createLivePages.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/properties/copy.ts'
import { readPropertyHistory } from '#client/crm/properties/data.ts'
import { HeldValue } from '#client/crm/properties/HeldValue.tsx'
import type { Holding } from '#client/crm/properties/openPropertyValue.ts'
import { usePropertyRows } from '#client/crm/properties/usePropertyRows.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { getFieldTypeLabel } from '#client/ui/fields/customFieldTypes.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'

interface PropertyHistoryDialogProps extends Holding {
  property_id: string
  onClose: () => void
}

/** Who has filled in a property, when, and with what: the newest change first. */
export default function PropertyHistoryDialog(props: PropertyHistoryDialogProps) {
  const { target_kind, target_id, property_id, onClose } = props
  const t = useText()
  const { titleOf } = useFieldWords()
  const { person } = useRecordWords()
  const field = usePropertyRows(props).answer?.find(({ field }) => field.own!.id === property_id)?.field
  const pages = useMemo(
    () =>
      createLivePages(
        after => readPropertyHistory({ target_kind, target_id, property_id, after, __fresh: true }),
        ({ id }) => id === target_id,
      ),
    [target_kind, target_id, property_id],
  )
  const { records, hasMore, isLoading, error } = useSyncExternalStore(pages.subscribe, pages.getState)
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent aria-describedby={undefined} className="md:w-[440px]">
        <DialogHeader>
          <DialogTitle>
            {t('Value history')}
            {field && <bdi className="text-muted"> {titleOf(field)}</bdi>}
          </DialogTitle>
        </DialogHeader>
        <ErrorNotice error={error} onRetry={pages.reload} />
        {!records.length && !error && (isLoading ? <WaitingRows className="h-row" count={3} /> : null)}
        <ol className="mt-md">
          {field &&
            records.map(({ id, created_by, created_date, changed, definition, ...held }) => (
              <li key={id} className="flex items-baseline gap-md py-sm">
                <span className="min-w-0 flex-1">
                  {changed.value?.to === null ? (
                    <span className="text-muted">{t('Cleared')}</span>
                  ) : (
                    <HeldValue row={{ ...held, field, value: changed.value?.to }} />
                  )}
                  {definition && (
                    <small className="block type-caption text-muted">
                      {t('Definition at save time')}: {getFieldTypeLabel(definition.type)} ·{' '}
                      {t('Version {0}', definition.version)}
                    </small>
                  )}
                </span>
                <bdi className="text-muted">{person(created_by).name}</bdi>
                <span className="type-caption text-muted">
                  <CrmTime value={created_date} />
                </span>
              </li>
            ))}
        </ol>
        {hasMore && (
          <Button variant="ghost" size="sm" busy={isLoading} onClick={pages.loadMore}>
            {t('Older changes')}
          </Button>
        )}
      </DialogContent>
    </Dialog>
  )
}
