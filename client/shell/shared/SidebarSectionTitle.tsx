import './SidebarRow.css'
import type { ComponentProps } from 'react'
import { ShellCountBadge } from '#client/shell/shared/ShellCountBadge.tsx'
import { SidebarRowCount } from '#client/shell/shared/SidebarRow.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { ChevronDownGlyph, ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'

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
  const Arrow = expanded ? ChevronDownGlyph : ChevronRightGlyph
  return (
    <button
      type="button"
      aria-expanded={expanded}
      className={classNames('sidebar-section-title', className)}
      {...props}
    >
      <Arrow width={14} height={14} className="flex-none rtl:-scale-x-100" />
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
