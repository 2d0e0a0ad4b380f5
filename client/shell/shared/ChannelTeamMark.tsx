import type { CSSProperties } from 'react'
import { PictureOr } from '#client/ui/icons/entities/PictureOr.tsx'
import { type WorkspaceLook, workspaceLogoUrl } from '#client/ui/icons/entities/workspaceLook.ts'
import { NamedIcon } from '#client/ui/icons/NamedIcon.tsx'
import { RiridaPeople } from '#client/ui/icons/RiridaPeople.ts'
import { classNames } from '#client/ui/kit/classNames.ts'

interface TeamLook extends WorkspaceLook {
  icon?: string | null
  color?: string | null
}

/** Names of icons are words, such as "Bug" and "ListChecks". All else is an emoji, or initials. */
const isIconName = (icon: string) => /^[A-Z][a-z]+[A-Za-z\d]*$/.test(icon)

/** The mark of a conversation that belongs to a team: its logo, its icon, or the emoji or letters that it has chosen. */
export function ChannelTeamMark({ team, className }: { team: TeamLook; className?: string }) {
  const icon = team.icon?.trim() ?? ''
  const color = team.color || 'var(--rd-primary)'
  return (
    <span
      aria-hidden
      className={classNames('grid size-lg flex-none place-items-center', className)}
      style={{ '--channel-team-color': color, color } as CSSProperties}
    >
      <PictureOr src={workspaceLogoUrl(team)}>
        {icon ? (
          isIconName(icon) ? (
            <NamedIcon name={icon} fallback="RiridaPeople" size={16} />
          ) : (
            icon
          )
        ) : (
          <RiridaPeople size={16} />
        )}
      </PictureOr>
    </span>
  )
}
