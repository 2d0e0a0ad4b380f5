/*
 * Draws the menu of actions for one vault item and leaves the work to the vault page's actions and
 * the sharing dialog. The outer component decides whether there is a menu at all, and the inner
 * one picks the entries from the item's status, permission, owner and readability. Nothing is
 * changed here directly: the menu follows the item it is given.
 */
import { RiridaArchiveRestore } from '#client/ui/icons/RiridaArchiveRestore.ts'
import { RiridaFolder } from '#client/ui/icons/RiridaFolder.ts'
import { RiridaFolderInput } from '#client/ui/icons/RiridaFolderInput.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { openVaultSharing } from '#client/vault/access/openVaultSharing.ts'
import { useText } from '#client/vault/items/copy.ts'
import { useVaultPage } from '#client/vault/items/VaultContext.ts'
import type { VaultItemRow } from '#client/vault/shared/vaultState.ts'

/** What can be done with an item, for whoever may change it. */
export function VaultItemMenu({ item }: { item: VaultItemRow }) {
  const t = useText()
  // With permission to view, not even the button is drawn. The return stands after the hook,
  // because React needs the same hooks to run on each render.
  if (item.permission === 'VIEW') return null
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('Actions: {0}', item.title)}>
          <RiridaMore size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <Entries item={item} />
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

/**
 * Two separate sets of entries, one for trashed items and one for the rest, with the favorite
 * entry in both.
 */
function Entries({ item }: { item: VaultItemRow }) {
  const t = useText()
  const page = useVaultPage()
  // Made once, ahead of the branches, so that the entry is the same in either set.
  const favorite = (
    <DropdownMenuItem onSelect={() => void page.toggleFavorite(item)}>
      <RiridaStar size={16} />
      {t(item.favorite ? 'Remove favorite' : 'Favorite')}
    </DropdownMenuItem>
  )
  // An item in the trash can not be edited, shared or moved until it is restored. Deleting for
  // good is offered to its owner alone; others who may change it can still restore it.
  if (item.status === 'TRASHED')
    return (
      <>
        {favorite}
        <DropdownMenuItem onSelect={() => void page.restore(item)}>
          <RiridaArchiveRestore size={16} />
          {t('Restore')}
        </DropdownMenuItem>
        {item.ownerId === page.userId && (
          <>
            <DropdownMenuSeparator />
            <DropdownMenuItem tone="danger" onSelect={() => void page.deleteForGood(item)}>
              <RiridaTrash size={16} />
              {t('Delete for good')}
            </DropdownMenuItem>
          </>
        )}
      </>
    )
  // Editing and sharing need a readable item, and sharing also the MANAGE permission, while moving
  // to the trash works without reading it. Folders are offered for items not shared with this
  // person, and only if there is a folder. Radio values are text, so '' is used for no folder and
  // becomes null again before the move.
  return (
    <>
      {favorite}
      {!item.isUnreadable && (
        <DropdownMenuItem onSelect={() => page.edit(item)}>
          <RiridaPencil size={16} />
          {t('Edit')}
        </DropdownMenuItem>
      )}
      {!item.isUnreadable && item.permission === 'MANAGE' && (
        <DropdownMenuItem onSelect={() => openVaultSharing({ item })}>
          <RiridaShare size={16} />
          {t('Share')}
        </DropdownMenuItem>
      )}
      {!item.sharedWithMe && page.folders.length > 0 && (
        <DropdownMenuSub>
          <DropdownMenuSubTrigger>
            <RiridaFolderInput size={16} />
            {t('Move to folder')}
          </DropdownMenuSubTrigger>
          <DropdownMenuSubContent>
            <DropdownMenuRadioGroup
              value={item.folderId ?? ''}
              onValueChange={id => void page.moveToFolder(item, id || null)}
            >
              <DropdownMenuRadioItem value="">{t('No folder')}</DropdownMenuRadioItem>
              {page.folders.map(({ id, name, color }) => (
                <DropdownMenuRadioItem key={id} value={id}>
                  <RiridaFolder size={16} style={{ color }} />
                  <bdi>{name}</bdi>
                </DropdownMenuRadioItem>
              ))}
            </DropdownMenuRadioGroup>
          </DropdownMenuSubContent>
        </DropdownMenuSub>
      )}
      <DropdownMenuSeparator />
      <DropdownMenuItem tone="danger" onSelect={() => void page.trash(item)}>
        <RiridaTrash size={16} />
        {t('Move to trash')}
      </DropdownMenuItem>
    </>
  )
}
