import { useState } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import {
  acceptInteraction,
  counterInteraction,
  declineInteraction,
  resubmitInteraction,
} from '#client/interactions/data.ts'
import { partnerOf } from '#client/interactions/partnerOf.ts'
import { InteractionParticipantPicker } from '#client/interactions/people/InteractionParticipantPicker.tsx'
import { chooseAmong, participantsOf, withAdmin } from '#client/interactions/people/participantChoice.ts'
import { useColleagues } from '#client/interactions/people/useColleagues.ts'
import { useText } from '#client/interactions/terms/copy.ts'
import { InteractionProgress } from '#client/interactions/terms/InteractionProgress.tsx'
import { TermsEditor } from '#client/interactions/terms/TermsEditor.tsx'
import { TermsSummary } from '#client/interactions/terms/TermsSummary.tsx'
import { failAs } from '#client/ui/feedback/failAs.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { normalizeEmail } from '#common/access/principals.ts'
import type { Interaction } from '#common/interactions/functions.ts'
import { defaultTerms } from '#common/interactions/terms.ts'

export type ResponseAction = 'accept' | 'counter' | 'decline' | 'resubmit'

interface ResponseDialogProps {
  action: ResponseAction
  interaction: Interaction
  workspaceId: string
  onDone: () => void
  onClose: () => void
}

/** Answers what the other workspace has proposed, or proposes anew. */
export function ResponseDialog({ action, interaction, workspaceId, onDone, onClose }: ResponseDialogProps) {
  const t = useText()
  const { user } = useAuth()
  // The other side may propose something else while this is open: nobody accepts what they have not seen.
  const [seen] = useState(interaction)
  const { id, latest_proposal: latest, sender_workspace, receiver_workspace } = seen
  const people = useColleagues(workspaceId)
  const [step, setStep] = useState(1)
  const [note, setNote] = useState('')
  const [terms, setTerms] = useState({
    ...defaultTerms(sender_workspace.id),
    ...(latest?.terms ?? seen.terms),
  })
  const [choice, setChoice] = useState(() => {
    const ownEmail = normalizeEmail(user?.email)
    const known = chooseAmong(latest?.participant_config[workspaceId], ownEmail)
    return terms.fullInteraction ? known : withAdmin(known, ownEmail)
  })
  const partner = partnerOf(seen, workspaceId)
  const isProposal = action === 'counter' || action === 'resubmit'
  const steps = action === 'decline' ? [] : [isProposal ? t('Change terms') : t('Review terms'), t('Choose people')]
  const isLast = step >= steps.length
  const titles = {
    accept: t('Accept the terms'),
    counter: t('Propose other terms'),
    decline: t('Decline the request'),
    resubmit: t('Ask again'),
  }

  function changeTerms(next: typeof terms) {
    if (!next.fullInteraction && terms.fullInteraction) setChoice(withAdmin(choice, normalizeEmail(user?.email)))
    setTerms(next)
  }

  async function send() {
    const about = { id, workspace_id: workspaceId, expected_revision: seen.current_revision }
    const participants = participantsOf(choice, terms, people.colleagues)
    const message = note.trim() || undefined
    const steps = {
      accept: () => acceptInteraction({ ...about, participants }),
      counter: () => counterInteraction({ ...about, participants, terms, message }),
      decline: () => declineInteraction({ ...about, note: message }),
      resubmit: () => resubmitInteraction({ ...about, participants, terms, message }),
    }
    await failAs(t('Interaction was not updated'), steps[action])
    onDone()
    toast({ title: t('Interaction updated') })
  }
  function go(to: number) {
    setStep(to)
    return false // there is more to ask
  }

  return (
    <FormDialog
      title={titles[action]}
      className="md:w-[640px]"
      tone={action === 'decline' ? 'danger' : undefined}
      saveLabel={
        !isLast ? t('Continue') : ({ accept: t('Accept'), decline: t('Decline') }[action as 'accept'] ?? t('Send'))
      }
      canSave={!isLast || action === 'decline' || (!people.isLoading && !people.error)}
      save={() => (isLast ? send() : go(step + 1))}
      otherAction={step > 1 ? { label: t('Back'), does: () => go(step - 1) } : undefined}
      onClose={onClose}
    >
      {steps.length > 0 && <InteractionProgress step={step} steps={steps} label={t('Steps of the answer')} />}
      {steps.length > 0 &&
        step === 1 &&
        (isProposal ? (
          <TermsEditor terms={terms} onChange={changeTerms} workspaces={[sender_workspace, receiver_workspace]} />
        ) : (
          <TermsSummary terms={terms} interaction={interaction} />
        ))}
      {steps.length > 0 && step === 2 && (
        <InteractionParticipantPicker
          title={t('Your people')}
          people={people}
          choice={choice}
          onChange={setChoice}
          terms={terms}
        />
      )}
      {isLast && action !== 'accept' && (
        <FormField label={t('Message to {0}', partner.name)}>
          <Textarea dir="auto" rows={3} maxLength={5000} value={note} onChange={event => setNote(event.target.value)} />
        </FormField>
      )}
    </FormDialog>
  )
}
