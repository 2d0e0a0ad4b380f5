import type { ComponentProps, ReactElement } from 'react'
import { useText } from '#client/ui/sidebar/copy.ts'
import { SidebarRow } from '#client/ui/sidebar/SidebarRow.tsx'
import { usePlaceMenu } from '#client/ui/sidebar/usePlaceMenu.tsx'

interface PlaceRowProps extends ComponentProps<typeof SidebarRow> {
  name: string
  /** What draws the items of its menu: a `lazyPage`, since few menus are ever opened. */
  menu?: ReactElement | false
}

/** The row of a workspace, space, folder, list or conversation, with a menu that a right click opens too. */
export function PlaceRow({ name, menu, tools, ...row }: PlaceRowProps) {
  const t = useText()
  const { menuButton, openMenu } = usePlaceMenu({ name, label: t('{0} menu', name), menu, isBeside: true })
  return (
    <SidebarRow
      onContextMenu={openMenu}
      tools={
        // Who presses a button does not drag the row.
        <span data-no-hierarchy-drag="true" className="contents">
          {tools}
          {menuButton}
        </span>
      }
      {...row}
    />
  )
}
