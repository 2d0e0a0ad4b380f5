import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/offers/files/copy.ts'
import { portalFileChoices, reviewPortalResource, sharePortalResource } from '#client/crm/offers/files/data.ts'
import { formatFileSize } from '#client/files/shared/fileSize.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { ResourceReview } from '#common/crm/offers/files/functions.ts'

interface ShareFileDialogProps {
  record_id: string
  /** Who follows the ticket now. */
  audiences: readonly RecordOf<'CrmConversation'>[]
  /** What people know them by. */
  audienceOf: (share: RecordOf<'CrmConversation'>) => string
  onClose: () => void
}

/** Lets somebody outside save one file of a task, after a look at just that file. */
export function ShareFileDialog({ record_id, audiences, audienceOf, onClose }: ShareFileDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const { answer, error, reload } = useAnswer(
    () => portalFileChoices({ record_id, __fresh: true }),
    ({ entity, id }) => entity === 'Task' || id === record_id,
  )
  const files = answer ?? []
  const request = useRequest('PORTAL_RESOURCE_SHARE', record_id)
  const [chosen, setChosen] = useState({ audience: '', file: '' })
  const audience =
    audiences.find(({ id }) => id === chosen.audience) ?? (audiences.length === 1 ? audiences[0] : undefined)
  const keyOf = ({ task_id, file_key }: (typeof files)[number]) => `${task_id} ${file_key}`
  const file = files.find(each => keyOf(each) === chosen.file)
  const [typed, setTyped] = useState<string>()
  const name = typed ?? file?.name ?? ''
  const asked = {
    conversation_id: audience?.id ?? '',
    task_id: file?.task_id ?? '',
    file_key: file?.file_key ?? '',
    file_name: name.trim(),
  }
  /** What the server has shown of just this choice. Whatever changes is to be looked at again. */
  const [seen, setSeen] = useState<{ of: string; review: ResourceReview; isConfirmed?: boolean }>()
  const current = seen?.of === JSON.stringify(asked) ? seen : undefined

  async function save() {
    if (!current) {
      setSeen({ of: JSON.stringify(asked), review: await reviewPortalResource({ ...asked, __fresh: true }) })
      return false
    }
    await request.send(sharePortalResource, { ...asked, review: current.review.review }, asked.file_name)
  }
  return (
    <FormDialog
      title={t('Review file and audience')}
      description={t(
        'Choose a file from an existing linked task. Review its audience, outward filename and original version before sharing.',
      )}
      saveLabel={current ? t('Share approved resource') : t('Review original file')}
      canSave={!!audience && !!file && !!asked.file_name && (!current || !!current.isConfirmed)}
      request={request}
      save={save}
      onClose={onClose}
    >
      <ErrorNotice error={error} onRetry={reload} />
      {answer && !files.length && <Notice>{t('First connect a task with files to this ticket.')}</Notice>}
      <ChoiceField
        label={t('Case audience')}
        placeholder={t('Choose audience')}
        value={audience?.id ?? ''}
        onChange={audience => setChosen({ ...chosen, audience })}
        options={audiences.map(share => [share.id, audienceOf(share)] as const)}
      />
      <ChoiceField
        label={t('Original task file')}
        placeholder={t('Choose file')}
        value={file ? keyOf(file) : ''}
        onChange={file => {
          setChosen({ ...chosen, file })
          setTyped(undefined)
        }}
        options={files.map(each => [keyOf(each), `${each.name} · ${each.task}`] as const)}
      />
      <FormField label={t('Customer-facing filename')}>
        <Input dir="auto" maxLength={160} value={name} onChange={event => setTyped(event.target.value)} />
      </FormField>
      {current && (
        <>
          <div>
            <p>
              <bdi>{current.review.file_name}</bdi> · <bdi>{current.review.type}</bdi> ·{' '}
              <bdi>{formatFileSize(current.review.size, language)}</bdi>
            </p>
            <p className="type-caption break-all text-muted" dir="ltr">{`SHA-256: ${current.review.sha256}`}</p>
          </div>
          <Checkbox
            checked={!!current.isConfirmed}
            onCheckedChange={isConfirmed => setSeen({ ...current, isConfirmed })}
          >
            {t('I reviewed the original file contents, audience and outward filename.')}
          </Checkbox>
        </>
      )}
    </FormDialog>
  )
}
