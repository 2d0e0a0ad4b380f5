import type { MouseEvent, ReactElement } from 'react'
import { type LazyPage, lazyPage } from '#client/core/navigation/lazyPage.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useLateLayer } from '#client/ui/kit/useLateLayer.ts'

const PlaceMenu = lazyPage(() => import('#client/ui/sidebar/PlaceMenu.tsx'), 'PlaceMenu')

interface PlaceMenuOptions {
  /** Of the workspace, space, folder, list or conversation that it is about. */
  name: string
  /** Of its button. */
  label: string
  /** What draws its items: a `lazyPage`, since few menus are ever opened. */
  menu?: ReactElement | false
  /** It is in the sidebar, and opens towards the page. */
  isBeside?: boolean
}

/** The button of a place's menu, and what opens the menu with a right click too. */
export function usePlaceMenu({ name, label, menu, isBeside }: PlaceMenuOptions) {
  const late = useLateLayer(() => Promise.all([PlaceMenu.preload(), menu && (menu.type as LazyPage).preload()]))
  if (!menu) return {}
  const button = (
    <RiridaIconButton label={label} {...(!late.isLoaded && late.reach)}>
      <RiridaMore size={16} />
    </RiridaIconButton>
  )
  return {
    openMenu: (event: MouseEvent) => void late.openSoon(event),
    menuButton: late.isLoaded ? (
      <PlaceMenu name={name} isBeside={isBeside} button={button} {...late.layer}>
        {menu}
      </PlaceMenu>
    ) : (
      button
    ),
  }
}
