import type { ReactElement, ReactNode } from 'react'
import { SidebarActionMenu } from '#client/shell/shared/SidebarActionMenu.tsx'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { DropdownMenu, DropdownMenuItem, DropdownMenuTrigger } from '#client/ui/kit/DropdownMenu.tsx'

interface PlaceMenuProps {
  name: string
  open: boolean
  onOpenChange: (open: boolean) => void
  button: ReactElement
  children: ReactNode
}

/** The menu of a row. It is here and not with the row because few of them are ever opened. */
export default function PlaceMenu({ name, button, children, ...layer }: PlaceMenuProps) {
  return (
    <DropdownMenu {...layer}>
      <DropdownMenuTrigger>{button}</DropdownMenuTrigger>
      <SidebarActionMenu heading={name}>{children}</SidebarActionMenu>
    </DropdownMenu>
  )
}

interface PlaceActionProps {
  icon: RiridaIcon
  label: string
  tone?: 'danger'
  onSelect: () => unknown
  'data-work-report-action'?: string
}

export const PlaceAction = ({ icon: Icon, label, onSelect, ...item }: PlaceActionProps) => (
  <DropdownMenuItem onSelect={() => void onSelect()} {...item}>
    <Icon size={16} />
    {label}
  </DropdownMenuItem>
)
