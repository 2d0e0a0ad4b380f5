import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { createInteraction } from '#client/interactions/data.ts'
import { useText } from '#client/interactions/hub/copy.ts'
import { expiresAt } from '#client/interactions/hub/expiry.ts'
import { type ConnectionRequest, RequestFields } from '#client/interactions/hub/RequestFields.tsx'
import { RequestSummary } from '#client/interactions/hub/RequestSummary.tsx'
import { InteractionParticipantPicker } from '#client/interactions/people/InteractionParticipantPicker.tsx'
import { chooseAmong, participantsOf } from '#client/interactions/people/participantChoice.ts'
import { useColleagues } from '#client/interactions/people/useColleagues.ts'
import { InteractionProgress } from '#client/interactions/terms/InteractionProgress.tsx'
import { failAs } from '#client/ui/feedback/failAs.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { normalizeEmail } from '#common/access/principals.ts'
import type { Interaction } from '#common/interactions/functions.ts'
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
  const sending = useRequest('INTERACTION')
  const { user } = useAuth()
  const people = useColleagues(workspaceId)
  const [step, setStep] = useState(1)
  const [request, setRequest] = useState<ConnectionRequest>({ name: '', purpose: '', expiry: 'NEVER', customDay: '' })
  const [terms, setTerms] = useState(proposed)
  const [choice, setChoice] = useState(() => chooseAmong([], normalizeEmail(user?.email)))
  const ownName = useShellContext()?.workspace?.name ?? ''
  const { receiver, name, purpose, expiry, customDay } = request
  const participants = participantsOf(choice, terms, people.colleagues)
  const steps = [t('Choose workspace'), t('Review member access'), t('Send for approval')]
  const isLast = step === steps.length
  const isComplete = !!receiver && !!name.trim() && (expiry !== 'CUSTOM' || !!customDay)

  async function send(receiver_workspace_id: string) {
    const wish = {
      sender_workspace_id: workspaceId,
      receiver_workspace_id,
      name: name.trim(),
      purpose: purpose.trim(),
      expires_at: expiresAt(expiry, customDay),
      terms,
      participants,
    }
    const sent = await failAs(t('Request was not sent'), () => createInteraction(wish))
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
      canSave={isComplete && (step === 1 || participants.length > 0)}
      save={() => (isLast && receiver ? send(receiver.id) : go(step + 1))}
      otherAction={step > 1 ? { label: t('Back'), does: () => go(step - 1) } : undefined}
      request={sending}
      onClose={onClose}
    >
      <InteractionProgress step={step} steps={steps} label={t('Connect workspace')} />
      {step === 1 && (
        <RequestFields
          workspaceId={workspaceId}
          ownName={ownName}
          request={request}
          onChange={change => setRequest({ ...request, ...change })}
        />
      )}
      {step === 2 && (
        <InteractionParticipantPicker
          title={t('Who takes part from {0}', ownName)}
          people={people}
          choice={choice}
          onChange={setChoice}
          terms={terms}
          onTerms={setTerms}
        />
      )}
      {isLast && <RequestSummary request={request} terms={terms} count={participants.length} />}
    </FormDialog>
  )
}
