import { type ComponentProps, type ReactElement, type ReactNode, useId } from 'react'
import { useText } from '#client/ui/sidebar/copy.ts'
import { SidebarSectionTitle } from '#client/ui/sidebar/SidebarSectionTitle.tsx'
import { usePlaceMenu } from '#client/ui/sidebar/usePlaceMenu.tsx'
import { useSidebarFold } from '#client/ui/sidebar/useSidebarFold.ts'

interface SidebarSectionProps {
  /** Under this name the device keeps whether it is closed. */
  name: string
  label: string
  /** Buttons beside the title. */
  actions?: ReactNode
  /** What draws the items of its menu: a `lazyPage`, since few menus are ever opened. */
  menu?: ReactElement
  /** What is new in there. It shows while the section is closed. */
  news?: Pick<
    ComponentProps<typeof SidebarSectionTitle>,
    'notificationCount' | 'notificationTone' | 'notificationLabel'
  >
  children: ReactNode
}

/** A part of the sidebar that people can close. */
export function SidebarSection({ name, label, actions, menu, news, children }: SidebarSectionProps) {
  const t = useText()
  const id = useId()
  const { menuButton, openMenu } = usePlaceMenu({ name: label, label: `${t('Section options')}: ${label}`, menu })
  const { isOpen, toggle } = useSidebarFold(name)
  return (
    <section aria-label={label}>
      <div className="sidebar-section-head" onContextMenu={openMenu}>
        <SidebarSectionTitle expanded={isOpen} label={label} aria-controls={id} {...news} onClick={toggle} />
        <span className="sidebar-section-menu">{menuButton}</span>
        {actions}
      </div>
      <div id={id} hidden={!isOpen}>
        {isOpen && children}
      </div>
    </section>
  )
}
