import type { ComponentProps } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { DropdownMenuContent, DropdownMenuLabel, DropdownMenuSubContent } from '#client/ui/kit/DropdownMenu.tsx'

interface SidebarActionMenuProps extends ComponentProps<typeof DropdownMenuContent> {
  /** What the menu is about: a space's name. */
  heading?: string
}

/** The panel of every menu in the sidebar. It stands in a `DropdownMenu`, and holds its items. */
export function SidebarActionMenu({ heading, className, children, ...props }: SidebarActionMenuProps) {
  return (
    <DropdownMenuContent
      sideOffset={7}
      className={classNames('sidebar-action-menu max-h-(--radix-popper-available-height)', className)}
      {...props}
    >
      {heading && (
        <DropdownMenuLabel className="sidebar-menu-heading shrink-0 truncate" title={heading}>
          <bdi className="block truncate">{heading}</bdi>
        </DropdownMenuLabel>
      )}
      {children}
    </DropdownMenuContent>
  )
}

/** The same for a menu that opens out of another, in a `DropdownMenuSub`. */
export function SidebarActionSubMenu({ className, ...props }: ComponentProps<typeof DropdownMenuSubContent>) {
  return (
    <DropdownMenuSubContent
      sideOffset={6}
      className={classNames('sidebar-action-menu sidebar-action-menu--sub', className)}
      {...props}
    />
  )
}
