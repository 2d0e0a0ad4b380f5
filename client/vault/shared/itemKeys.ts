import { keepEncrypted, readEncrypted } from '#client/vault/shared/encryptedStore.ts'
import { type KeyBytes, newVaultKeyBytes, unwrapItemKeyWithPrivateKey } from '#client/vault/shared/vaultCrypto.ts'
import type { VaultItem } from '#common/vault/vault.ts'

const NAME = 'item keys'
/** The device keeps no more than some MB altogether. */
const MOST = 5000

const nameOf = (envelope: string) => envelope.slice(0, 24)

/** The key of an item, as text, and the name of the envelope in which it came. */
type Kept = [name: string, key: string]

const write = (key: KeyBytes) => btoa(String.fromCharCode(...key))
const read = (text: string): KeyBytes => Uint8Array.from(atob(text), letter => letter.charCodeAt(0))

/**
 * Opens the envelopes of items. That takes nearly all of the time that a large vault needs to open, so this device keeps the keys
 * from one time to the next, encrypted as the vault itself. An item has one key for good: so the device also notices a server that
 * names one of its own, to read what is written next.
 */
export async function openItemKeys() {
  const stored = Object.entries((await readEncrypted<Record<string, unknown>>(NAME)) ?? {})
  const ofItems = new Map(
    stored.filter((entry): entry is [string, Kept] => Array.isArray(entry[1]) && typeof entry[1][1] === 'string'),
  )
  const opened = new Map(ofItems.values())
  let hasNew = false

  async function unwrap(envelope: string, privateKey: CryptoKey) {
    const known = opened.get(nameOf(envelope))
    if (known) return read(known)
    const key = await unwrapItemKeyWithPrivateKey(envelope, privateKey)
    opened.set(nameOf(envelope), write(key))
    return key
  }
  function remember(id: string, envelope: string, key: string) {
    const [name, first] = ofItems.get(id) ?? []
    if (name === nameOf(envelope) || (first && first !== key)) return
    ofItems.set(id, [nameOf(envelope), key])
    hasNew = true
  }

  return {
    unwrap,
    /** The key with which an item is written, or given to others. */
    async keyOf({ id, envelope }: Pick<VaultItem, 'id' | 'envelope'>, privateKey: CryptoKey) {
      const key = await unwrap(envelope, privateKey)
      const [, first] = ofItems.get(id) ?? []
      if (first && first !== write(key))
        throw new Error(
          'The server names another key for this item than before. Nothing was sent, so that nobody can read along.',
        )
      return key
    },
    /** The key of a new item: the same at each attempt to create it. */
    make(id: string) {
      const [, first] = ofItems.get(id) ?? []
      const key = first ? read(first) : newVaultKeyBytes()
      ofItems.set(id, ['', write(key)])
      hasNew = true
      return key
    },
    /** Keeps the keys of these items for the next time. Those of others stay, as long as there is room. */
    async keep(items: Pick<VaultItem, 'id' | 'envelope'>[]) {
      for (const { id, envelope } of items) {
        const key = opened.get(nameOf(envelope))
        if (key) remember(id, envelope, key)
      }
      if (!hasNew) return
      hasNew = false
      const ids = new Set([...items.map(({ id }) => id), ...ofItems.keys()])
      const kept = [...ids].slice(0, MOST).flatMap(id => (ofItems.has(id) ? [[id, ofItems.get(id)!]] : []))
      await keepEncrypted(NAME, Object.fromEntries(kept))
    },
  }
}
