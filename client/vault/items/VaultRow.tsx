/*
 * Draws the rows of the vault list, one kind for folders and one for items. A press anywhere on a
 * row opens it, except on its buttons or in a menu, which handle their own presses. The name is a
 * real button that does the same, so the row can be used from the keyboard. Opening and deleting
 * go through the vault page's actions, and the rows keep no state of their own.
 */
import { type MouseEvent, memo } from 'react'
import { RiridaFolderOpen } from '#client/ui/icons/RiridaFolderOpen.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { openVaultFolder } from '#client/vault/access/openVaultFolder.ts'
import { useText } from '#client/vault/items/copy.ts'
import { useVaultPage } from '#client/vault/items/VaultContext.ts'
import { QuickCopyButton } from '#client/vault/items/VaultCopyButton.tsx'
import { textOf } from '#client/vault/items/vaultFields.ts'
import { VaultItemMenu } from '#client/vault/items/VaultItemMenu.tsx'
import { FolderMark, typeLooks, VaultMark } from '#client/vault/items/VaultMark.tsx'
import type { VaultItemRow } from '#client/vault/shared/vaultState.ts'
import type { VaultFolder } from '#common/vault/vault.ts'

/** A press on the row opens it, unless it was about one of its tools. */
const isOnTool = ({ target }: MouseEvent) => !!(target as Element).closest('button, [role="menu"]')

/**
 * The count is handed in by the list and only worded here, with a separate text for exactly one
 * item.
 */
export function FolderRow({ folder, count }: { folder: VaultFolder; count: number }) {
  const t = useText()
  const page = useVaultPage()
  // Shared by the row, the name and the menu entry, so that all three lead to the same place.
  const open = () => page.openFolder(folder.id)
  // A press on the name also bubbles up to the row. The row leaves presses on buttons alone, so
  // the folder is opened once and not twice.
  return (
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-noninteractive-element-interactions -- its name does the same
    <li className="vault-row" data-kind="folder" onClick={event => isOnTool(event) || open()}>
      <FolderMark color={folder.color} />
      <span className="vault-title">
        <button type="button" onClick={open}>
          <bdi>{folder.name}</bdi>
        </button>
      </span>
      <span className="vault-sub">{count === 1 ? t('1 item') : t('{0} items', count)}</span>
      <span className="vault-tools">
        <DropdownMenu>
          <DropdownMenuTrigger>
            <RiridaIconButton label={t('Actions: {0}', folder.name)}>
              <RiridaMore size={16} />
            </RiridaIconButton>
          </DropdownMenuTrigger>
          <DropdownMenuContent align="end">
            <DropdownMenuItem onSelect={open}>
              <RiridaFolderOpen size={16} />
              {t('Open folder')}
            </DropdownMenuItem>
            <DropdownMenuItem onSelect={() => openVaultFolder({ folder })}>
              <RiridaPencil size={16} />
              {t('Rename')}
            </DropdownMenuItem>
            <DropdownMenuSeparator />
            <DropdownMenuItem tone="danger" onSelect={() => void page.deleteFolder(folder)}>
              <RiridaTrash size={16} />
              {t('Delete folder')}
            </DropdownMenuItem>
          </DropdownMenuContent>
        </DropdownMenu>
      </span>
    </li>
  )
}

/**
 * Drawn again by its parent only if the item is another object or the selection has changed. A
 * changed item must therefore arrive as a new object; one altered in place would keep its old row.
 */
export const ItemRow = memo(function ItemRow({ item, isSelected }: { item: VaultItemRow; isSelected: boolean }) {
  const t = useText()
  const page = useVaultPage()
  const { payload, isUnreadable } = item
  // The user name comes first, then the contact name. If both are empty, the row names the type of
  // the item instead.
  const who = textOf(payload.username) || textOf(payload.contactName)
  // A click made with the keyboard has a detail of 0, and one with the mouse counts from 1. The
  // name button passes that on, so that the opened pane takes the focus for keyboard users only; a
  // press on the row itself is by pointer. The name's aria-current also serves the workbench,
  // which finds the row by it when the pane closes.
  return (
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-noninteractive-element-interactions -- its name does the same
    <li
      className="vault-row"
      data-selected={isSelected || undefined}
      data-unreadable={isUnreadable || undefined}
      onClick={event => isOnTool(event) || page.open(item)}
    >
      <VaultMark item={item} />
      <span className="vault-title">
        <button type="button" aria-current={isSelected || undefined} onClick={({ detail }) => page.open(item, !detail)}>
          <bdi>{item.title}</bdi>
        </button>
        {item.favorite && <RiridaStar size={14} data-on title={t('Favorite')} className="vault-star" />}
        {(item.sharedWithMe || item.sharedByMe) && <RiridaPlainPeople size={14} title={t('Shared')} />}
      </span>
      <span className="vault-sub">
        {isUnreadable ? t('Can not be read with your key') : who ? <bdi>{who}</bdi> : t(typeLooks[item.type].label)}
      </span>
      <span className="vault-tools">
        <QuickCopyButton item={item} />
        <VaultItemMenu item={item} />
      </span>
    </li>
  )
})
