/*
 * Gives menus the functions that change items and folders on the server, each run through
 * `attempt` with one shared text for failures. Moving to the trash happens at once and offers a
 * way back, while deleting asks first.
 */
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { useText } from '#client/vault/items/copy.ts'
import {
  arrangeVaultItem,
  deleteVaultFolder,
  deleteVaultItem,
  restoreVaultItem,
  trashVaultItem,
} from '#client/vault/shared/vaultItems.ts'
import type { VaultItemRow } from '#client/vault/shared/vaultState.ts'
import type { VaultFolder } from '#common/vault/vault.ts'

/** What people do with items and folders from a menu. Each says what is wrong if it fails. `onGone` hears which item leaves the list. */
export function useVaultActions(onGone: (id: string) => void) {
  const t = useText()
  const { confirm } = useAppDialogs()
  const failed = t('The change was not saved.')

  const restore = ({ id }: VaultItemRow) => attempt(() => restoreVaultItem(id), { failed })
  return {
    restore,
    // The new value is worked out from the row as handed in, so two calls with the same row send
    // the same value twice.
    toggleFavorite: ({ id, favorite }: VaultItemRow) =>
      attempt(() => arrangeVaultItem(id, { favorite: !favorite }), { failed }),
    moveToFolder: ({ id }: VaultItemRow, folderId: string | null) =>
      attempt(() => arrangeVaultItem(id, { folderId }), { failed }),
    async trash(item: VaultItemRow) {
      // This comes before the request, so the caller hears of the item even if the request then
      // fails.
      onGone(item.id)
      if (!(await attempt(() => trashVaultItem(item.id), { failed }))) return
      // Reached after a success alone. Undo needs no more than the id, so it works from the old
      // row.
      toast({
        title: t('Moved to trash'),
        action: <ToastAction onClick={() => void restore(item)}>{t('Undo')}</ToastAction>,
      })
    },
    async deleteForGood(item: VaultItemRow) {
      const isSure = await confirm({
        title: t('Delete “{0}” for good?', item.title),
        description: item.shareCount
          ? t('Nobody can bring it back, and the people whom you share it with lose it too.')
          : t('Nobody can bring it back.'),
        confirmLabel: t('Delete for good'),
        cancelLabel: t('Cancel'),
        tone: 'danger',
      })
      // Up to here nothing has happened: whoever cancels keeps both the item and its place in the
      // list.
      if (!isSure) return
      onGone(item.id)
      await attempt(() => deleteVaultItem(item.id), { failed })
    },
    async deleteFolder({ id, name }: VaultFolder) {
      const isSure = await confirm({
        title: t('Delete the folder “{0}”?', name),
        description: t('What lies in it stays in your vault.'),
        confirmLabel: t('Delete folder'),
        cancelLabel: t('Cancel'),
        tone: 'danger',
      })
      // Gives false for a cancelled question, otherwise whatever `attempt` gives.
      return isSure && attempt(() => deleteVaultFolder(id), { failed })
    },
  }
}
