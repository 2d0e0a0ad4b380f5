import type { ComponentProps, ReactElement } from 'react'
import { useDocumentsPage } from '#client/documents/list/documentsPage.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { RiridaArchiveRestore } from '#client/ui/icons/RiridaArchiveRestore.ts'
import { RiridaArrowDown } from '#client/ui/icons/RiridaArrowDown.ts'
import { RiridaArrowUp } from '#client/ui/icons/RiridaArrowUp.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { RiridaExternal } from '#client/ui/icons/RiridaExternal.ts'
import { RiridaFolderInput } from '#client/ui/icons/RiridaFolderInput.ts'
import { RiridaFolderOpen } from '#client/ui/icons/RiridaFolderOpen.ts'
import { RiridaInfo } from '#client/ui/icons/RiridaInfo.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import type { DocumentNode } from '#common/documents/documentNode.ts'

interface DocumentMenuProps extends Pick<ComponentProps<typeof DropdownMenu>, 'open' | 'onOpenChange'> {
  item: DocumentNode
  button: ReactElement
}

/** All that can be done with one item. It is here and not with the row because few of them are ever opened. */
export default function DocumentMenu({ item, button, ...layer }: DocumentMenuProps) {
  return (
    <DropdownMenu {...layer}>
      <DropdownMenuTrigger>{button}</DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <Entries item={item} />
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

function Entries({ item }: { item: DocumentNode }) {
  const t = useText()
  const page = useDocumentsPage()
  const { isBusy, step } = page
  const { rank, kind, location, originalUrl = '' } = item
  const [mayEdit, mayManage] = [rank >= 3, rank >= 4]
  if (item.trashedAt)
    return (
      <DropdownMenuItem disabled={!mayEdit || isBusy} onSelect={() => page.restore([item])}>
        <RiridaArchiveRestore size={16} />
        {t('Restore')}
      </DropdownMenuItem>
    )
  return (
    <>
      {location && item.parentId !== page.container && (
        <DropdownMenuItem onSelect={() => page.openLocation(location.id)}>
          <RiridaFolderOpen size={16} />
          {t('Show in folder')}
        </DropdownMenuItem>
      )}
      <DropdownMenuItem onSelect={() => page.showDetails(item)}>
        <RiridaInfo size={16} />
        {t('Details')}
      </DropdownMenuItem>
      <DropdownMenuItem onSelect={() => page.toggleFavorite(item)}>
        <RiridaStar size={16} />
        {t(item.favorite ? 'Remove favorite' : 'Favorite')}
      </DropdownMenuItem>
      {mayEdit && (
        <DropdownMenuItem onSelect={() => page.rename(item)}>
          <RiridaPencil size={16} />
          {t('Rename')}
        </DropdownMenuItem>
      )}
      {mayManage && kind !== 'LIBRARY' && (
        <DropdownMenuItem disabled={isBusy} onSelect={() => page.move([item])}>
          <RiridaFolderInput size={16} />
          {t('Move')}
        </DropdownMenuItem>
      )}
      {mayManage && (
        <DropdownMenuItem onSelect={() => page.share(item)}>
          <RiridaShare size={16} />
          {t('Share')}
        </DropdownMenuItem>
      )}
      {kind === 'FILE' && item.downloadAllowed && (
        <DropdownMenuItem disabled={!item.available || isBusy} onSelect={() => page.download(item)}>
          <RiridaDownload size={16} />
          {t('Download')}
        </DropdownMenuItem>
      )}
      {originalUrl.startsWith('https://') && (
        <DropdownMenuItem asChild>
          <a href={originalUrl} target="_blank" rel="noopener noreferrer">
            <RiridaExternal size={16} />
            {t('Open original')}
          </a>
        </DropdownMenuItem>
      )}
      {step && mayEdit && (
        <>
          <DropdownMenuItem disabled={isBusy || page.isFirst(item)} onSelect={() => step(item, -1)}>
            <RiridaArrowUp size={16} />
            {t('Move up')}
          </DropdownMenuItem>
          <DropdownMenuItem disabled={isBusy || page.isLast(item)} onSelect={() => step(item, 1)}>
            <RiridaArrowDown size={16} />
            {t('Move down')}
          </DropdownMenuItem>
        </>
      )}
      {mayEdit && (
        <>
          <DropdownMenuSeparator />
          <DropdownMenuItem tone="danger" disabled={isBusy} onSelect={() => page.trash([item])}>
            <RiridaTrash size={16} />
            {t('Move to trash')}
          </DropdownMenuItem>
        </>
      )}
    </>
  )
}
