import { type ComponentProps, type MouseEvent, type ReactNode, useState } from 'react'
import { SidebarActionMenu } from '#client/shell/shared/SidebarActionMenu.tsx'
import { SidebarRow } from '#client/shell/shared/SidebarRow.tsx'
import { useText } from '#client/spaces/copy.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { DropdownMenu, DropdownMenuItem, DropdownMenuTrigger } from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface PlaceRowProps extends ComponentProps<typeof SidebarRow> {
  name: string
  /** The items of its menu. Without any there is none. */
  menu?: ReactNode
}

/** The row of a workspace, space, folder or list, with a menu that a right click opens too. */
export function PlaceRow({ name, menu, tools, ...row }: PlaceRowProps) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  // There are many rows, and few of their menus are ever opened.
  const [isUsed, setIsUsed] = useState(false)
  const open = (event: MouseEvent) => {
    event.preventDefault()
    setIsUsed(true)
    setIsOpen(true)
  }
  const button = (
    <RiridaIconButton label={t('{0} menu', name)} aria-haspopup="menu" onClick={isUsed ? undefined : open}>
      <RiridaMore size={16} />
    </RiridaIconButton>
  )
  return (
    <SidebarRow
      onContextMenu={menu ? open : undefined}
      tools={
        <>
          {tools}
          {menu && isUsed ? (
            <DropdownMenu open={isOpen} onOpenChange={setIsOpen}>
              <DropdownMenuTrigger>{button}</DropdownMenuTrigger>
              <SidebarActionMenu heading={name}>{menu}</SidebarActionMenu>
            </DropdownMenu>
          ) : (
            menu && button
          )}
        </>
      }
      {...row}
    />
  )
}

interface PlaceActionProps {
  icon: RiridaIcon
  label: string
  tone?: 'danger'
  onSelect: () => unknown
}

export const PlaceAction = ({ icon: Icon, label, onSelect, ...item }: PlaceActionProps) => (
  <DropdownMenuItem onSelect={() => void onSelect()} {...item}>
    <Icon size={16} />
    {label}
  </DropdownMenuItem>
)
