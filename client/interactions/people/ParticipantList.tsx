import { useText } from '#client/interactions/people/copy.ts'
import { InteractionPersonAvatar } from '#client/interactions/people/InteractionPersonAvatar.tsx'
import { useRoleName } from '#client/interactions/people/useRoleName.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import type { Interaction, InteractionParticipant } from '#common/interactions/functions.ts'

interface ParticipantListProps {
  title: string
  people: readonly InteractionParticipant[]
  interaction: Pick<Interaction, 'sender_workspace' | 'receiver_workspace'>
  emptyText?: string
}

/** People of one side, whom somebody else has chosen. */
export function ParticipantList({ title, people, interaction, emptyText }: ParticipantListProps) {
  const t = useText()
  const roleName = useRoleName()
  const sides = [interaction.sender_workspace, interaction.receiver_workspace]
  return (
    <section className="grid gap-sm">
      <h3 className="font-medium">{title}</h3>
      {!people.length && emptyText && <p className="text-muted">{emptyText}</p>}
      <LongList as="ul" rows={people}>
        {person => (
          <li key={person.id} className="flex min-h-row items-center gap-sm py-xs">
            <InteractionPersonAvatar
              compact
              email={person.user_email}
              person={person}
              workspace={sides.find(({ id }) => id === person.workspace_id)}
            />
            <span className="grid min-w-0 flex-1">
              <bdi className="truncate">{person.display_name}</bdi>
              {person.display_name !== person.user_email && (
                <bdi className="truncate type-caption text-muted">{person.user_email}</bdi>
              )}
            </span>
            <Badge variant={person.role === 'ADMIN' ? 'secondary' : 'outline'}>
              {person.is_intern ? t('Intern') : roleName(person.role)}
            </Badge>
          </li>
        )}
      </LongList>
    </section>
  )
}
