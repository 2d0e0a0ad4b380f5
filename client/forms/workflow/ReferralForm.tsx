import { type ReactNode, useState } from 'react'
import { refusalStatus } from '#client/core/http/requestErrors.ts'
import type { useRequest } from '#client/core/requests/useRequest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/forms/workflow/copy.ts'
import { FormResponseWorkflowPanel } from '#client/forms/workflow/FormResponseWorkflowPanel.tsx'
import { useFormOffice } from '#client/forms/workflow/useFormOffice.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { DEFAULT_REFERRAL_ROUTING, type ReferralPayload, toReferralPayload } from '#common/forms/workflow/referrals.ts'

interface ReferralFormProps {
  title: string
  description?: string
  saveLabel: string
  workspaceId: string
  request: ReturnType<typeof useRequest>
  /** Answers false where the dialog is to stay open. */
  send: (referral: ReferralPayload & { instruction: string }) => Promise<unknown>
  onClose: () => void
  /** What stands below the fields, such as what was refused. */
  children?: ReactNode
}

/** Asks to whom something is referred, what for, and what they should know. */
export function ReferralForm({ workspaceId, send, children, ...dialog }: ReferralFormProps) {
  const t = useText()
  const { user } = useAuth()
  const { colleagues } = useMemberDirectory(workspaceId)
  const { office, error } = useFormOffice(workspaceId)
  const [instruction, setInstruction] = useState('')
  const [routing, setRouting] = useState(DEFAULT_REFERRAL_ROUTING)
  const { recipients, position, unit } = routing
  const reachesSomebody = recipients.length > 0 || position !== 'NONE' || unit !== 'NONE'
  const isOutside = refusalStatus(error) === 403 // they refer to people alone
  return (
    <FormDialog
      {...dialog}
      canSave={!!instruction.trim() && reachesSomebody}
      save={() => send({ ...toReferralPayload(routing), instruction: instruction.trim() })}
      className="md:w-[560px]"
    >
      <FormField label={t('Instruction')}>
        <Textarea
          dir="auto"
          rows={3}
          maxLength={4000}
          value={instruction}
          onChange={event => setInstruction(event.target.value)}
        />
      </FormField>
      <FormResponseWorkflowPanel
        value={routing}
        onChange={setRouting}
        office={office}
        people={colleagues}
        currentUserEmail={user?.email}
      />
      {!isOutside && <ErrorNotice error={error} />}
      {children}
    </FormDialog>
  )
}
