import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { VaultItemRow } from '#client/vault/shared/vaultState.ts'

/** Who else can open an item: `openVaultSharing({ item })`. */
export const openVaultSharing = createDialog<{ item: VaultItemRow }>(
  () => import('#client/vault/access/ShareModal.tsx'),
)
