import { useText } from '#client/interactions/people/copy.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { NavigationAvatar } from '#client/ui/people/NavigationAvatar.tsx'
import type { InteractionParticipant } from '#common/interactions/functions.ts'
import type { WorkspaceSummary } from '#common/interactions/places.ts'

interface InteractionPersonAvatarProps {
  email: string
  workspace?: WorkspaceSummary | null
  person?: Partial<Pick<InteractionParticipant, 'display_name' | 'avatar_url' | 'is_online' | 'presence_status'>> | null
  /** Smaller, as in a row. */
  compact?: boolean
}

/** Somebody of either side, with the mark of their workspace and whether they are here. */
export function InteractionPersonAvatar({ email, workspace, person, compact = false }: InteractionPersonAvatarProps) {
  const t = useText()
  const name = person?.display_name || email
  const presence = person?.presence_status ?? (person?.is_online ? 'ONLINE' : 'OFFLINE')
  const words = { ONLINE: t('Online'), IDLE: t('Idle'), OFFLINE: t('Offline') }
  const size = compact ? 28 : 36
  return (
    <span
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- it is drawn from several pictures
      role="img"
      aria-label={[name, workspace?.name ?? t('workspace'), words[presence]].join(' · ')}
      className="relative inline-flex flex-none"
    >
      <span aria-hidden className="inline-flex">
        <NavigationAvatar
          label={name}
          avatarUrl={person?.avatar_url}
          size={size}
          presence={presence === 'OFFLINE' ? null : presence.toLowerCase()}
        />
        {workspace && (
          <WorkspaceMark
            workspace={workspace}
            className="absolute -end-[4px] -top-[4px] !size-[14px] rounded-sm text-[8px]"
          />
        )}
      </span>
    </span>
  )
}
