import { type ReactNode, useId } from 'react'
import { readFlags, usePreference } from '#client/core/device/usePreference.ts'
import { SidebarSectionTitle } from '#client/shell/shared/SidebarSectionTitle.tsx'

interface SidebarSectionProps {
  /** Under this name the device keeps whether it is closed. */
  name: string
  label: string
  /** Buttons beside the title. */
  actions?: ReactNode
  children: ReactNode
}

/** A part of the sidebar that people can close. */
export function SidebarSection({ name, label, actions, children }: SidebarSectionProps) {
  const id = useId()
  const [closed, changeClosed] = usePreference('ririda:closed-sidebar-sections', readFlags)
  const isOpen = !closed[name]
  return (
    <section aria-label={label}>
      <div className="sidebar-section-head">
        <SidebarSectionTitle
          expanded={isOpen}
          label={label}
          aria-controls={id}
          onClick={() => changeClosed(now => ({ ...now, [name]: isOpen }))}
        />
        {actions}
      </div>
      <div id={id} hidden={!isOpen}>
        {isOpen && children}
      </div>
    </section>
  )
}
