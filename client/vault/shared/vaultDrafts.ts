import { draftKey, readDraft, removeDraft, writeDraft } from '#client/core/device/drafts.ts'
import { decryptVaultMetadata, encryptVaultMetadata } from '#client/vault/shared/vaultCrypto.ts'
import { vaultState } from '#client/vault/shared/vaultState.ts'

const keyOf = (name: string) => draftKey('vault', name)
const vaultKey = () => vaultState.getSnapshot().session?.vaultKeyBytes

/** The newest text for each name: an older one may be encrypted later. */
const newest = new Map<string, object>()

/**
 * Keeps what somebody is writing, such as a half-written item, until they go on with it: encrypted, so that the vault can lock
 * meanwhile. `name` is the item's id, or "new".
 */
export async function keepVaultDraft(name: string, draft: object) {
  newest.set(name, draft)
  const text = await encryptVaultMetadata(vaultKey(), JSON.stringify(draft))
  if (newest.get(name) === draft) writeDraft(keyOf(name), text)
}

/** What was kept, or nothing. */
export async function readVaultDraft<Draft extends object>(name: string): Promise<Draft | undefined> {
  const text = readDraft(keyOf(name))
  if (!text) return
  // One from another vault, or a damaged one, is of no use to anybody.
  return decryptVaultMetadata(vaultKey(), text).then(
    value => JSON.parse(value) as Draft,
    () => undefined,
  )
}

export function forgetVaultDraft(name: string) {
  newest.delete(name)
  removeDraft(keyOf(name))
}
