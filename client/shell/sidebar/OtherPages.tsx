/*
 * Lists the pages that can go back into the sidebar, then a way to the page where the sidebar is
 * customized. Choosing a page calls add from useSidebarPages, which changes the stored choice, so
 * the page moves from removed to shown.
 */
import { useNavigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/shell/sidebar/copy.ts'
import { pageEntries, useSidebarPages } from '#client/shell/sidebar/useSidebarPages.ts'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import { DropdownMenuItem, DropdownMenuSeparator } from '#client/ui/kit/DropdownMenu.tsx'
import { PlaceAction } from '#client/ui/sidebar/PlaceMenu.tsx'

/** Pages that the sidebar does not show, to bring them back. */
export default function OtherPages() {
  const t = useText()
  const navigate = useNavigate()
  const { removed, add } = useSidebarPages()
  return (
    <>
      {removed.map(name => {
        // The assertion holds because removed is drawn from SIDEBAR_PAGES, and pageEntries has a
        // key for each name there. A page added to one has to be added to the other.
        const { icon, label } = pageEntries[name]!
        return <PlaceAction key={name} icon={icon} label={t(label)} onSelect={() => add(name)} />
      })}
      {!removed.length && <DropdownMenuItem disabled>{t('All sidebar items are visible')}</DropdownMenuItem>}
      <DropdownMenuSeparator />
      <PlaceAction
        icon={RiridaSliders}
        label={t('Customize sidebar')}
        onSelect={() => navigate(createPageUrl('HomeMore', { mode: 'customize' }))}
      />
    </>
  )
}
