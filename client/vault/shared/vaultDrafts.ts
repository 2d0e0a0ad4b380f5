import { forgetEncrypted, keepEncrypted, readEncrypted } from '#client/vault/shared/encryptedStore.ts'

const nameOf = (item: string) => `draft ${item}`

/**
 * Keeps what somebody is writing until they go on with it, encrypted: the vault can lock meanwhile. `item` is the id of the item, or
 * "new".
 */
export const keepVaultDraft = (item: string, draft: object) => keepEncrypted(nameOf(item), draft)
export const readVaultDraft = <Draft extends object>(item: string) => readEncrypted<Draft>(nameOf(item))
export const forgetVaultDraft = (item: string) => forgetEncrypted(nameOf(item))
