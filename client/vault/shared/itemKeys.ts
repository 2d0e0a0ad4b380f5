import { keepEncrypted, readEncrypted } from '#client/vault/shared/encryptedStore.ts'
import { type KeyBytes, unwrapItemKeyWithPrivateKey } from '#client/vault/shared/vaultCrypto.ts'

const NAME = 'item keys'
/** The device keeps no more than some MB altogether. */
const MOST = 5000

const nameOf = (envelope: string) => envelope.slice(0, 24)

/**
 * Opens the envelopes of items. That takes nearly all of the time that a large vault needs to open, so this device keeps the keys
 * from one time to the next, encrypted as the vault itself.
 */
export async function openItemKeys() {
  const kept = new Map(Object.entries((await readEncrypted<Record<string, number[]>>(NAME)) ?? {}))
  let hasNew = false
  return {
    unwrap: async (envelope: string, privateKey: CryptoKey): Promise<KeyBytes> => {
      const known = kept.get(nameOf(envelope))
      if (known) return new Uint8Array(known)
      const key = await unwrapItemKeyWithPrivateKey(envelope, privateKey)
      kept.set(nameOf(envelope), [...key])
      hasNew = true
      return key
    },
    /** Keeps the keys of these items for the next time. */
    async keep(items: { envelope: string }[]) {
      if (!hasNew) return
      hasNew = false
      const names = items.slice(0, MOST).map(({ envelope }) => nameOf(envelope))
      await keepEncrypted(
        NAME,
        Object.fromEntries(names.flatMap(name => (kept.has(name) ? [[name, kept.get(name)!]] : []))),
      )
    },
  }
}
