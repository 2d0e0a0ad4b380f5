import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/forms/workflow/copy.ts'
import { referFormResponse } from '#client/forms/workflow/data.ts'
import { ReferralForm } from '#client/forms/workflow/ReferralForm.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { FormResponseDetails } from '#common/forms/workflow/functions.ts'

interface ReferralDialogProps {
  details: FormResponseDetails
  /** The referral that is forwarded. */
  parent?: RecordOf<'FormAssignment'>
  onClose: () => void
}

export function ReferralDialog({ details: { response, form }, parent, onClose }: ReferralDialogProps) {
  const t = useText()
  const request = useRequest('FORM_REFERRAL', response.id)
  const title = parent ? t('Forward referral') : t('Refer')
  const about = { responseId: response.id, parent_assignment_id: parent?.id }
  return (
    <ReferralForm
      title={title}
      saveLabel={title}
      workspaceId={form.workspace_id!}
      request={request}
      send={referral => request.send(referFormResponse, { ...referral, ...about }, form.name)}
      onClose={onClose}
    />
  )
}
