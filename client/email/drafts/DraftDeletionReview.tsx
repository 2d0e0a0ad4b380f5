import { useRequest } from '#client/core/requests/useRequest.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { discardEmailDraft } from '#client/email/compose/data.ts'
import { useText } from '#client/email/drafts/copy.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface DraftDeletionReviewProps {
  draft: RecordOf<'EmailDraft'>
  onClose: () => void
}

/** Deletes a draft as the person has seen it. One that has changed since stays. */
export function DraftDeletionReview({ draft, onClose }: DraftDeletionReviewProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { id: draftId, subject, updated_date, record_revision: revision } = draft
  const request = useRequest('DRAFT', draftId)
  return (
    <FormDialog
      title={t('Review saved draft deletion')}
      description={t(
        'This deletes the selected Ririda draft. It does not read its content, change server mail or send email.',
      )}
      saveLabel={t('Confirm delete draft')}
      closeLabel={t('Keep saved draft')}
      tone="danger"
      request={request}
      save={() => request.send(discardEmailDraft, { draftId, revision }, subject)}
      onClose={onClose}
    >
      <p>
        <b dir="auto">{subject || t('No subject')}</b>
        <br />
        <span className="text-muted">{formatDate(updated_date, { dateStyle: 'full', timeStyle: 'short' })}</span>
      </p>
    </FormDialog>
  )
}
