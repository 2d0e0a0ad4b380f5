import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useText } from '#client/spaces/copy.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useLateLayer } from '#client/ui/kit/useLateLayer.ts'
import type { RecordOf } from '#common/core/records.ts'

const PlaceMenu = lazyPage(() => import('#client/ui/sidebar/PlaceMenu.tsx'), 'PlaceMenu')
const ListActions = lazyPage(() => import('#client/spaces/actions/ListActions.tsx'), 'ListActions')

/** What people do with a list, for a page that shows it. */
export function ListMenuButton({ list }: { list: RecordOf<'List'> }) {
  const t = useText()
  const late = useLateLayer(() => Promise.all([PlaceMenu.preload(), ListActions.preload()]))
  const button = (
    <RiridaIconButton label={t('{0} menu', list.name)} {...(!late.isLoaded && late.reach)}>
      <RiridaMore size={16} />
    </RiridaIconButton>
  )
  if (!late.isLoaded) return button
  return (
    <PlaceMenu name={list.name} button={button} {...late.layer}>
      <ListActions list={list} />
    </PlaceMenu>
  )
}
