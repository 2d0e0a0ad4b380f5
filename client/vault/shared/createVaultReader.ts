import {
  decryptItemPayload,
  decryptVaultMetadata,
  type KeyBytes,
  unwrapItemKeyWithPrivateKey,
} from '#client/vault/shared/vaultCrypto.ts'

/** Every core has something to do, and the page still answers. */
const AT_ONCE = 4

interface Sealed {
  id: string
  envelope: string
  encryptedPayload: string
  iv: string
}

export type Reading<Record, Value> = { record: Record; value: Value } | { record: Record; failure: unknown }

const superseded = () => new DOMException('Vault read superseded', 'AbortError')

const operations = { decryptItemPayload, decryptVaultMetadata, unwrapItemKeyWithPrivateKey }

/**
 * Opens folders and items with the keys of an open vault. What has not changed since is opened only once; `dispose` forgets all
 * of it.
 */
export function createVaultReader(
  { privateKey, vaultKeyBytes }: { privateKey: CryptoKey; vaultKeyBytes: KeyBytes },
  replaced: Partial<typeof operations> = {},
) {
  const using = { ...operations, ...replaced }
  let isLive = true

  function createCache<Record extends { id: string }, Value>(
    fingerprintOf: (record: Record) => string[],
    decrypt: (record: Record) => Promise<Value>,
  ) {
    const known = new Map<string, { fingerprint: string[]; value: Promise<Value> }>()

    function open(record: Record) {
      const fingerprint = fingerprintOf(record)
      const earlier = known.get(record.id)
      if (earlier?.fingerprint.every((part, at) => part === fingerprint[at])) return earlier.value
      const entry = { fingerprint, value: decrypt(record) }
      known.set(record.id, entry)
      // The next read tries again.
      entry.value.catch(() => known.get(record.id) === entry && known.delete(record.id))
      return entry.value
    }

    async function read<Whole extends Record>(records: Whole[], isCurrent = () => true) {
      const check = () => {
        if (!isLive || !isCurrent()) throw superseded()
      }
      check()
      const ids = new Set(records.map(({ id }) => id))
      for (const id of known.keys()) if (!ids.has(id)) known.delete(id)
      const results: Reading<Whole, Value>[] = []
      const waiting = records.entries()
      const work = async () => {
        for (const [at, record] of waiting) {
          check()
          results[at] = await open(record).then(
            value => ({ record, value }),
            failure => ({ record, failure }),
          )
          check()
        }
      }
      await Promise.all(Array.from({ length: Math.min(AT_ONCE, records.length) }, work))
      return results
    }
    return { read, forget: () => known.clear() }
  }

  const folders = createCache(
    ({ name }: { id: string; name: string }) => [name],
    ({ name }) => using.decryptVaultMetadata(vaultKeyBytes, name),
  )
  const items = createCache(
    ({ envelope, encryptedPayload, iv }: Sealed) => [envelope, encryptedPayload, iv],
    async ({ envelope, encryptedPayload, iv }) =>
      using.decryptItemPayload(await using.unwrapItemKeyWithPrivateKey(envelope, privateKey), encryptedPayload, iv),
  )

  return {
    /** Each with its name, or with why it has none, in the order in which they came. */
    readFolders: folders.read,
    /** The same for items and their contents. */
    readItems: items.read,
    dispose() {
      isLive = false
      folders.forget()
      items.forget()
    },
  }
}
