import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { InteractionPersonAvatar } from '#client/interactions/people/InteractionPersonAvatar.tsx'
import { useText } from '#client/interactions/work/copy.ts'
import { updateContainerAccess } from '#client/interactions/work/data.ts'
import type { SharedWorkState } from '#client/interactions/work/useSharedWork.ts'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { normalizeEmail } from '#common/access/principals.ts'
import { ACCESS_LEVELS } from '#common/access/sharing.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import type { Interaction, InteractionParticipant } from '#common/interactions/functions.ts'
import {
  CONTAINER_LEVELS,
  type ContainerLevel,
  type InteractionContainer,
} from '#common/interactions/work/containers.ts'

interface ContainerAccessProps {
  container: InteractionContainer
  interaction: Interaction
  workspaceId: string
  state: SharedWorkState
  canManage: boolean
}

/** What the people of one's own side may do in a folder or a list. Who does not decide about it sees their own level. */
export function ContainerAccess({ container, interaction, workspaceId, state, canManage }: ContainerAccessProps) {
  const t = useText()
  const { language } = useLanguage()
  const { user } = useAuth()
  const own = interaction.participants.filter(({ workspace_id }) => workspace_id === workspaceId)
  const levelOf = ({ id }: InteractionParticipant): ContainerLevel =>
    container.access.find(({ participantId }) => participantId === id)?.accessLevel ?? 'NONE'
  const labelOf = (level: ContainerLevel) => {
    const choice = ACCESS_LEVELS.find(({ value }) => value === level)
    return choice ? pickLanguageText(language, choice.label, choice.labelFa, choice.labelTr) : t('No access')
  }

  if (!canManage) {
    const self = own.find(({ user_email }) => user_email === normalizeEmail(user?.email))
    return (
      <p className="text-muted">
        {t('Your access')}: {labelOf(self ? levelOf(self) : 'NONE')}
      </p>
    )
  }
  return (
    <ul className="grid gap-xs">
      {own.map(person => {
        const name = person.display_name || person.user_email
        return (
          <li key={person.id} className="flex min-h-row items-center gap-sm">
            <InteractionPersonAvatar compact email={person.user_email} person={person} />
            <bdi className="min-w-0 flex-1 truncate">{name}</bdi>
            <Select
              value={levelOf(person)}
              disabled={state.isBusy}
              onValueChange={level =>
                void state.change(
                  () =>
                    updateContainerAccess({
                      id: interaction.id,
                      workspace_id: workspaceId,
                      container_id: container.id,
                      participant_id: person.id,
                      access_level: level as ContainerLevel,
                    }),
                  t('Access was not changed'),
                )
              }
            >
              <SelectTrigger aria-label={t('Access for {0}', name)} className="w-auto flex-none">
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                {CONTAINER_LEVELS.map(level => (
                  <SelectItem key={level} value={level}>
                    {labelOf(level)}
                  </SelectItem>
                ))}
              </SelectContent>
            </Select>
          </li>
        )
      })}
    </ul>
  )
}
