import { draftKey, readDraft, removeDraft, writeDraft } from '#client/core/device/drafts.ts'
import { decryptVaultMetadata, encryptVaultMetadata } from '#client/vault/shared/vaultCrypto.ts'
import { vaultState } from '#client/vault/shared/vaultState.ts'

const keyOf = (name: string) => draftKey('vault', name)
const vaultKey = () => vaultState.getSnapshot().session?.vaultKeyBytes

/** The newest value for each name: an older one may be encrypted later. */
const newest = new Map<string, object>()

/** Keeps something on this device that only the open vault can read. */
export async function keepEncrypted(name: string, value: object) {
  newest.set(name, value)
  try {
    const text = await encryptVaultMetadata(vaultKey(), JSON.stringify(value))
    if (newest.get(name) === value) writeDraft(keyOf(name), text)
  } finally {
    if (newest.get(name) === value) newest.delete(name)
  }
}

/** What was kept, or nothing. */
export async function readEncrypted<Value extends object>(name: string): Promise<Value | undefined> {
  const text = readDraft(keyOf(name))
  if (!text) return
  // One from another vault, or a damaged one, is of no use to anybody.
  return decryptVaultMetadata(vaultKey(), text).then(
    value => JSON.parse(value) as Value,
    () => undefined,
  )
}

export function forgetEncrypted(name: string) {
  newest.delete(name)
  removeDraft(keyOf(name))
}
