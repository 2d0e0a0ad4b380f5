import { useState } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { replaceParticipants } from '#client/interactions/data.ts'
import { interactionErrorText } from '#client/interactions/interactionErrorText.ts'
import type { InteractionTabProps } from '#client/interactions/InteractionTab.ts'
import { partnerOf } from '#client/interactions/partnerOf.ts'
import { useText } from '#client/interactions/people/copy.ts'
import { InteractionParticipantPicker } from '#client/interactions/people/InteractionParticipantPicker.tsx'
import { chooseAmong, type ParticipantChoice, participantsOf } from '#client/interactions/people/participantChoice.ts'
import { ParticipantList } from '#client/interactions/people/ParticipantList.tsx'
import { useColleagues } from '#client/interactions/people/useColleagues.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { normalizeEmail } from '#common/access/principals.ts'

/** Who takes part. Each side decides about its own people. */
export default function PeopleTab({ interaction, workspaceId, reload }: InteractionTabProps) {
  const t = useText()
  const { language } = useLanguage()
  const { user } = useAuth()
  const people = useColleagues(workspaceId)
  /** What somebody has begun to change, and the state that they saw then. */
  const [edited, setEdited] = useState<{ choice: ParticipantChoice; revision: number }>()
  const [isSaving, setIsSaving] = useState(false)
  const { id, terms, participants, capabilities, current_revision } = interaction
  const partner = partnerOf(interaction, workspaceId)
  const [own, theirs] = [workspaceId, partner.id].map(side =>
    participants.filter(({ workspace_id }) => workspace_id === side),
  )
  const choice = edited?.choice ?? chooseAmong(own, normalizeEmail(user?.email))
  const canChange = capabilities.can_manage_participants && interaction.status === 'ACTIVE'

  async function save() {
    setIsSaving(true)
    try {
      const chosen = participantsOf(choice, terms, people.colleagues)
      const expected_revision = edited?.revision ?? current_revision
      await replaceParticipants({ id, workspace_id: workspaceId, expected_revision, participants: chosen })
      setEdited(undefined)
      reload()
      toast({ title: t('Participants updated') })
    } catch (error) {
      const description = interactionErrorText(error, language)
      toast({ variant: 'destructive', title: t('Participants were not updated'), description })
    }
    setIsSaving(false)
  }

  return (
    <div className="grid gap-xl">
      {canChange ? (
        <div className="grid gap-md">
          <InteractionParticipantPicker
            title={t('Your people')}
            people={people}
            choice={choice}
            onChange={next => setEdited({ choice: next, revision: edited?.revision ?? current_revision })}
            terms={terms}
            records={own}
            disabled={isSaving}
          />
          {edited && (
            <div className="flex gap-sm">
              <Button busy={isSaving} disabled={!!people.error} onClick={() => void save()}>
                {t('Save people')}
              </Button>
              <Button variant="ghost" disabled={isSaving} onClick={() => setEdited(undefined)}>
                {t('Discard changes')}
              </Button>
            </div>
          )}
        </div>
      ) : (
        <ParticipantList title={t('Your people')} people={own!} interaction={interaction} />
      )}
      <ParticipantList
        title={t('People of {0}', partner.name)}
        people={theirs!}
        interaction={interaction}
        emptyText={
          terms.shareUsers === false
            ? t('The terms keep to each side who takes part for it.')
            : t('Nobody of {0} takes part yet.', partner.name)
        }
      />
    </div>
  )
}
