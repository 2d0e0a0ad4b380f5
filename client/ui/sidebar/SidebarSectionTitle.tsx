import './SidebarRow.css'
import type { ComponentProps } from 'react'
import { ShellCountBadge } from '#client/ui/frame/ShellCountBadge.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { SidebarRowArrow, SidebarRowCount } from '#client/ui/sidebar/SidebarRow.tsx'

interface SidebarSectionTitleProps extends ComponentProps<'button'> {
  expanded: boolean
  label: string
  /** How many lie in the section. */
  count?: number
  /** How many of them are new. Shows while the section is closed: otherwise its rows say so. */
  notificationCount?: number
  notificationTone?: 'danger' | 'neutral'
  notificationLabel?: string
}

/** The button that opens and closes a section of the sidebar. */
export function SidebarSectionTitle({
  expanded,
  label,
  count,
  notificationCount = 0,
  notificationTone = 'neutral',
  notificationLabel,
  className,
  ...props
}: SidebarSectionTitleProps) {
  return (
    <button
      type="button"
      aria-expanded={expanded}
      className={classNames('sidebar-section-title', className)}
      {...props}
    >
      <SidebarRowArrow isOpen={expanded} />
      <span className="truncate">{label}</span>
      {count !== undefined && (
        <span aria-hidden>
          <SidebarRowCount count={count} />
        </span>
      )}
      {!expanded && (
        <ShellCountBadge
          value={notificationCount}
          tone={notificationTone}
          ariaLabel={notificationLabel}
          title={notificationLabel}
        />
      )}
    </button>
  )
}
