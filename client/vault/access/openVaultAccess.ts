import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Requests for items, the company's items, and what has happened in the vault. */
export const openVaultAccess = createDialog(() => import('#client/vault/access/VaultAccessCenterModal.tsx'))
