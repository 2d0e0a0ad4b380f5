/*
 * Turns the vault's action codes into words for the reader, by way of the folder's copy table.
 */
import { useText } from '#client/vault/access/copy.ts'
import type { VaultAction } from '#common/vault/vault.ts'

/** What has happened in the vault, in words. */
export function useActionLabels(): Record<VaultAction, string> {
  // A hook, so this function too may be called only while a component or another hook renders, not
  // in a click handler.
  const t = useText()
  // The return type asks for a label for each `VaultAction`: one added to that type does not
  // compile until it has its line here.
  return {
    VAULT_UNLOCKED: t('Vault unlocked'),
    ITEM_CREATED: t('Secure item created'),
    ITEM_ACCESSED: t('Secure item opened'),
    ITEM_UPDATED: t('Secure item updated'),
    ITEM_TRASHED: t('Item moved to trash'),
    ITEM_RESTORED: t('Item restored'),
    ITEM_DELETED: t('Item permanently deleted'),
    ACCESS_REQUESTED: t('Access requested'),
    ACCESS_APPROVED: t('Access approved'),
    ACCESS_DECLINED: t('Access declined'),
    ACCESS_GRANTED: t('Access granted'),
    ACCESS_UPDATED: t('Access changed'),
    ACCESS_REVOKED: t('Access revoked'),
    RECOVERY_KEY_CONFIRMED: t('Recovery key confirmed'),
  }
}
