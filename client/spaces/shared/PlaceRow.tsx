import type { ComponentProps, ReactElement } from 'react'
import { type LazyPage, lazyPage } from '#client/core/navigation/lazyPage.ts'
import { SidebarRow } from '#client/shell/shared/SidebarRow.tsx'
import { useText } from '#client/spaces/copy.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useLateLayer } from '#client/ui/kit/useLateLayer.ts'

const PlaceMenu = lazyPage(() => import('#client/spaces/shared/PlaceMenu.tsx'), 'PlaceMenu')

interface PlaceRowProps extends ComponentProps<typeof SidebarRow> {
  name: string
  /** What draws the items of its menu: a `lazyPage`, since few menus are ever opened. */
  menu?: ReactElement | false
}

/** The row of a workspace, space, folder, list or conversation, with a menu that a right click opens too. */
export function PlaceRow({ name, menu, tools, ...row }: PlaceRowProps) {
  const t = useText()
  const late = useLateLayer(() => Promise.all([PlaceMenu.preload(), menu && (menu.type as LazyPage).preload()]))
  const button = (
    <RiridaIconButton label={t('{0} menu', name)} {...(!late.isLoaded && late.reach)}>
      <RiridaMore size={16} />
    </RiridaIconButton>
  )
  return (
    <SidebarRow
      onContextMenu={menu ? event => void late.openSoon(event) : undefined}
      tools={
        <>
          {tools}
          {menu && late.isLoaded ? (
            <PlaceMenu name={name} button={button} {...late.layer}>
              {menu}
            </PlaceMenu>
          ) : (
            menu && button
          )}
        </>
      }
      {...row}
    />
  )
}
