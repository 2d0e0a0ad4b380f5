import { keepEncrypted, readEncrypted } from '#client/vault/shared/encryptedStore.ts'
import { unwrapItemKeyWithPrivateKey, wrapItemKeyForPublicKey } from '#client/vault/shared/vaultCrypto.ts'
import { vaultState } from '#client/vault/shared/vaultState.ts'
import type { VaultItem } from '#common/vault/vault.ts'

type KnownKeys = Record<string, string>

/**
 * The key of an item for somebody else: an envelope that only they can open. The server says which public key is theirs, and could name one of its own.
 * So this device remembers the keys of people, and has `isStillTheirs` ask before it uses another one. Answers nothing if that says no.
 */
export async function wrapItemKeyFor(
  { email, publicKey }: { email: string; publicKey: string },
  { envelope }: Pick<VaultItem, 'envelope'>,
  isStillTheirs: () => Promise<boolean>,
) {
  const { session } = vaultState.getSnapshot()
  if (!session) throw new Error('Vault is locked')
  const person = email.trim().toLowerCase()
  const known = (await readEncrypted<KnownKeys>('keys of people')) ?? {}
  if (known[person] && known[person] !== publicKey && !(await isStillTheirs())) return
  const wrapped = await wrapItemKeyForPublicKey(
    await unwrapItemKeyWithPrivateKey(envelope, session.privateKey),
    publicKey,
  )
  await keepEncrypted('keys of people', { ...known, [person]: publicKey })
  return wrapped
}
