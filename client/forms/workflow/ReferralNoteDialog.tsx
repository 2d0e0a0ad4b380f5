import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/forms/workflow/copy.ts'
import { completeFormReferral } from '#client/forms/workflow/data.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface ReferralNoteDialogProps {
  referral: Pick<RecordOf<'FormAssignment'>, 'id'>
  isCancelling?: boolean
  onClose: () => void
}

/** What has come of a referral, or why it is taken back. */
export function ReferralNoteDialog({ referral, isCancelling = false, onClose }: ReferralNoteDialogProps) {
  const t = useText()
  const request = useRequest('FORM_REFERRAL_RESULT', referral.id)
  const [note, setNote] = useState('')
  const title = isCancelling ? t('Cancel referral') : t('Record result')
  return (
    <FormDialog
      title={title}
      saveLabel={title}
      tone={isCancelling ? 'danger' : undefined}
      canSave={!!note.trim()}
      save={() =>
        request.send(
          completeFormReferral,
          { assignmentId: referral.id, note: note.trim(), cancel: isCancelling },
          title,
        )
      }
      request={request}
      onClose={onClose}
      closeLabel={t('Close')}
    >
      <FormField label={isCancelling ? t('Reason') : t('Result')}>
        <Textarea dir="auto" rows={4} maxLength={10_000} value={note} onChange={event => setNote(event.target.value)} />
      </FormField>
    </FormDialog>
  )
}
