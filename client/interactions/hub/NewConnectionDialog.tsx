import { useState } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { createInteraction } from '#client/interactions/data.ts'
import { useText } from '#client/interactions/hub/copy.ts'
import { expiresAt } from '#client/interactions/hub/expiry.ts'
import { type ConnectionRequest, RequestFields } from '#client/interactions/hub/RequestFields.tsx'
import { RequestSummary } from '#client/interactions/hub/RequestSummary.tsx'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { normalizeEmail } from '#common/access/principals.ts'
import type { Interaction } from '#common/interactions/functions.ts'
import type { ChosenParticipant } from '#common/interactions/participants.ts'
import type { InteractionTerms } from '#common/interactions/terms.ts'

interface NewConnectionDialogProps {
  workspaceId: string
  /** What the workspace proposes as long as nobody says otherwise. */
  proposed: InteractionTerms
  onSent: (interaction: Interaction) => void
  onClose: () => void
}

/** Asks another workspace to work together: which one, with whom, and under which terms. */
export function NewConnectionDialog({ workspaceId, proposed, onSent, onClose }: NewConnectionDialogProps) {
  const t = useText()
  const workspace = useShellContext()?.workspace
  const { user } = useAuth()
  const [step, setStep] = useState(1)
  const [request, setRequest] = useState<ConnectionRequest>({ name: '', purpose: '', expiry: 'NEVER', customDay: '' })
  const email = normalizeEmail(user?.email)
  const participants: ChosenParticipant[] = email ? [{ email, role: 'ADMIN' }] : []
  const { receiver, name, purpose, expiry, customDay } = request
  const steps = [t('Choose workspace'), t('Send for approval')]
  const isLast = step === steps.length

  async function send(receiver_workspace_id: string) {
    const sent = await createInteraction({
      sender_workspace_id: workspaceId,
      receiver_workspace_id,
      name: name.trim(),
      purpose: purpose.trim(),
      expires_at: expiresAt(expiry, customDay),
      terms: proposed,
      participants,
    })
    toast({ title: t('Interaction request sent') })
    onSent(sent)
  }
  function go(to: number) {
    setStep(to)
    return false // there is more to ask
  }

  return (
    <FormDialog
      title={t('Connect workspace')}
      className="md:w-[640px]"
      saveLabel={isLast ? t('Send request') : t('Continue')}
      canSave={!!receiver && !!name.trim() && (step === 1 || participants.length > 0)}
      save={() => (isLast && receiver ? send(receiver.id) : go(step + 1))}
      otherAction={step > 1 ? { label: t('Back'), does: () => go(step - 1) } : undefined}
      onClose={onClose}
    >
      {step === 1 && (
        <RequestFields
          workspaceId={workspaceId}
          ownName={workspace?.name ?? ''}
          request={request}
          onChange={change => setRequest({ ...request, ...change })}
        />
      )}
      {isLast && receiver && <RequestSummary request={request} terms={proposed} count={participants.length} />}
    </FormDialog>
  )
}
