import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { VaultFolder } from '#common/vault/vault.ts'

/** A new folder, or the looks of one that there is: `openVaultFolder({ folder })`. */
export const openVaultFolder = createDialog<{ folder?: VaultFolder }>(
  () => import('#client/vault/access/FolderManagerModal.tsx'),
)
