import type { ComponentProps } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import type DocumentMenu from '#client/documents/list/DocumentMenu.tsx'
import { useDocumentsPage } from '#client/documents/list/documentsPage.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { RiridaInfo } from '#client/ui/icons/RiridaInfo.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useLateLayer } from '#client/ui/kit/useLateLayer.ts'
import type { DocumentNode } from '#common/documents/documentNode.ts'

const Menu = lazyPage<ComponentProps<typeof DocumentMenu>>(
  () => import('#client/documents/list/DocumentMenu.tsx'),
  'DocumentMenu',
)

/** What can be done with one item. The most used of it stands beside the name, as far as there is room. */
export function DocumentRowActions({ item, isReached }: { item: DocumentNode; isReached: boolean }) {
  const t = useText()
  const page = useDocumentsPage()
  const late = useLateLayer(Menu.preload)
  const button = (
    <RiridaIconButton
      label={t('Actions for {0}', item.name)}
      className="document-menu"
      {...(!late.isLoaded && late.reach)}
    >
      <RiridaMore size={16} />
    </RiridaIconButton>
  )
  return (
    <span className="document-tools">
      {isReached && !item.trashedAt && (
        <>
          <RiridaIconButton
            label={t(item.favorite ? 'Remove favorite' : 'Favorite')}
            aria-pressed={item.favorite}
            onClick={() => page.toggleFavorite(item)}
          >
            <RiridaStar size={14} />
          </RiridaIconButton>
          <RiridaIconButton
            label={t('Details')}
            aria-label={t('Details for {0}', item.name)}
            onClick={() => page.showDetails(item)}
          >
            <RiridaInfo size={14} />
          </RiridaIconButton>
        </>
      )}
      {late.isLoaded ? <Menu item={item} button={button} {...late.layer} /> : button}
    </span>
  )
}
