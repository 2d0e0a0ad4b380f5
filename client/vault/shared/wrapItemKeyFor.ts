import { keepEncrypted, readEncrypted } from '#client/vault/shared/encryptedStore.ts'
import { vaultApi } from '#client/vault/shared/vaultApi.ts'
import {
  decryptVaultMetadata,
  encryptVaultMetadata,
  isEncryptedVaultMetadata,
  type KeyBytes,
  wrapItemKeyForPublicKey,
} from '#client/vault/shared/vaultCrypto.ts'
import { keysOfItems } from '#client/vault/shared/vaultItems.ts'
import { vaultState } from '#client/vault/shared/vaultState.ts'
import type { VaultItem } from '#common/vault/vault.ts'

type KnownKeys = Record<string, string>

/** So many people the devices tell each other of. */
const MOST_PEOPLE = 1000

/** What the person's devices have learned. The server keeps it, and can neither read it nor write anything into it. */
async function readKnownKeys(vaultKeyBytes: KeyBytes): Promise<KnownKeys> {
  const text = await vaultApi.getKnownKeys()
  if (!text) return {}
  if (!isEncryptedVaultMetadata(text)) throw new Error('Invalid encrypted Vault metadata')
  return JSON.parse(await decryptVaultMetadata(vaultKeyBytes, text))
}

/**
 * The key of an item for somebody else: an envelope that only they can open. The server says which public key is theirs, and could name one of its own.
 * So the vault remembers the keys of people, and has `isStillTheirs` ask before it uses another one. Answers nothing if that says no.
 */
export async function wrapItemKeyFor(
  { email, publicKey }: { email: string; publicKey: string },
  item: Pick<VaultItem, 'id' | 'envelope'>,
  isStillTheirs: () => Promise<boolean>,
) {
  const { session } = vaultState.getSnapshot()
  if (!session) throw new Error('Vault is locked')
  const { privateKey, vaultKeyBytes } = session
  const person = email.trim().toLowerCase()
  // This device remembers them too: a server could keep back what the others have learned.
  const own = (await readEncrypted<KnownKeys>('keys of people')) ?? {}
  const shared = await readKnownKeys(vaultKeyBytes)
  const known = [own[person], shared[person]].filter(Boolean)
  if (known.length && !known.includes(publicKey) && !(await isStillTheirs())) return
  const wrapped = await wrapItemKeyForPublicKey(await keysOfItems().keyOf(item, privateKey), publicKey)
  if (shared[person] !== publicKey) {
    const others = Object.entries({ ...own, ...shared }).filter(([email]) => email !== person)
    const newest = Object.fromEntries([...others, [person, publicKey]].slice(-MOST_PEOPLE))
    await vaultApi.keepKnownKeys(await encryptVaultMetadata(vaultKeyBytes, JSON.stringify(newest)))
  }
  if (own[person] !== publicKey) await keepEncrypted('keys of people', { ...own, ...shared, [person]: publicKey })
  return wrapped
}
