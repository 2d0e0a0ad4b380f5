import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/forms/workflow/copy.ts'
import { referFormResponse } from '#client/forms/workflow/data.ts'
import { FormResponseWorkflowPanel } from '#client/forms/workflow/FormResponseWorkflowPanel.tsx'
import { useFormOffice } from '#client/forms/workflow/useFormOffice.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { FormResponseDetails } from '#common/forms/workflow/functions.ts'
import { DEFAULT_REFERRAL_ROUTING, toReferralPayload } from '#common/forms/workflow/referrals.ts'

interface ReferralDialogProps {
  details: FormResponseDetails
  /** The referral that is forwarded. */
  parent?: RecordOf<'FormAssignment'>
  onClose: () => void
}

export function ReferralDialog({ details: { response, form }, parent, onClose }: ReferralDialogProps) {
  const t = useText()
  const { user } = useAuth()
  const { members } = useMemberDirectory(form.workspace_id!)
  const { office } = useFormOffice(form.workspace_id!)
  const request = useRequest('FORM_REFERRAL', response.id)
  const [instruction, setInstruction] = useState('')
  const [routing, setRouting] = useState(DEFAULT_REFERRAL_ROUTING)
  const { recipients, position, unit } = routing
  const reachesSomebody = recipients.length > 0 || position !== 'NONE' || unit !== 'NONE'
  const save = () =>
    request.send(
      referFormResponse,
      {
        ...toReferralPayload(routing),
        responseId: response.id,
        instruction: instruction.trim(),
        parent_assignment_id: parent?.id,
      },
      form.name,
    )
  return (
    <FormDialog
      title={parent ? t('Forward referral') : t('Refer')}
      saveLabel={parent ? t('Forward referral') : t('Refer')}
      canSave={!!instruction.trim() && reachesSomebody}
      save={save}
      request={request}
      onClose={onClose}
      className="md:w-[560px]"
    >
      <FormField label={t('Instruction')}>
        <Textarea
          dir="auto"
          rows={3}
          maxLength={10_000}
          value={instruction}
          onChange={event => setInstruction(event.target.value)}
        />
      </FormField>
      <FormResponseWorkflowPanel
        value={routing}
        onChange={setRouting}
        office={office}
        people={members}
        currentUserEmail={user?.email}
      />
    </FormDialog>
  )
}
