import { toBase64 } from '#client/core/files/toBase64.ts'

/**
 * Everything that the vault encrypts and decrypts, on this device alone. The forms are for good: what was stored in one of them years
 * ago still has to open.
 */

export type KeyBytes = Uint8Array<ArrayBuffer>

/** How a password becomes a key. */
export interface VaultKdfParams {
  method: 'PBKDF2'
  hash: 'SHA-256'
  iterations: number
  salt: string
}

const ITERATIONS = 600_000
/** Marks what is encrypted where a readable text could stand, such as the name of a folder. */
const METADATA_TAG = 'zk1'
const RECOVERY_PREFIX = 'RDR1'
/** Without letters that people take for others: they type this from paper. */
const RECOVERY_ALPHABET = '0123456789ABCDEFGHJKMNPQRSTVWXYZ'
const RECOVERY_BODY_BYTES = 36

const randomBytes = (length: number): KeyBytes => crypto.getRandomValues(new Uint8Array(length))
const encode = (text: string): KeyBytes => new TextEncoder().encode(text)
const decode = (bytes: ArrayBuffer) => new TextDecoder().decode(bytes)
const write = (bytes: ArrayBuffer | KeyBytes) => toBase64(new Blob([bytes]))
const read = (text: string): KeyBytes => Uint8Array.from(atob(text), letter => letter.charCodeAt(0))

const importAesKey = (bytes: KeyBytes) =>
  crypto.subtle.importKey('raw', bytes, 'AES-GCM', false, ['encrypt', 'decrypt'])

async function seal(key: CryptoKey, text: string) {
  const iv = randomBytes(12)
  const cipher = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, encode(text))
  return { iv: await write(iv), cipher: await write(cipher) }
}
const open = async (key: CryptoKey, iv: string, cipher: string) =>
  decode(await crypto.subtle.decrypt({ name: 'AES-GCM', iv: read(iv) }, key, read(cipher)))

/** Browsers encrypt nothing on a page that came over plain HTTP. */
export const canEncrypt = () => !!globalThis.crypto?.subtle

export const newVaultKdfParams = (): VaultKdfParams => ({
  method: 'PBKDF2',
  hash: 'SHA-256',
  iterations: ITERATIONS,
  salt: btoa(String.fromCharCode(...randomBytes(16))),
})

/** Takes some tenths of a second, on purpose: whoever guesses passwords has to wait as long for each. */
export async function deriveVaultPassphraseKey(
  password: string,
  params: Pick<VaultKdfParams, 'salt'> & Partial<VaultKdfParams>,
) {
  const { salt, iterations, hash = 'SHA-256' } = params
  const material = await crypto.subtle.importKey('raw', encode(password), 'PBKDF2', false, ['deriveKey'])
  const method = { name: 'PBKDF2', salt: read(salt), iterations: iterations || ITERATIONS, hash }
  return crypto.subtle.deriveKey(method, material, { name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
}

export const encryptVaultText = async (key: CryptoKey, text: string) => JSON.stringify(await seal(key, text))

export function decryptVaultText(key: CryptoKey, stored: string) {
  const { iv, cipher } = JSON.parse(stored) as { iv: string; cipher: string }
  return open(key, iv, cipher)
}

export const encryptVaultKeyBytes = async (key: CryptoKey, bytes: KeyBytes) => encryptVaultText(key, await write(bytes))
export const decryptVaultKeyBytes = async (key: CryptoKey, stored: string) => read(await decryptVaultText(key, stored))

/** A new key: of a vault, or of one item. */
export const newVaultKeyBytes = () => randomBytes(32)

export async function encryptVaultMetadata(vaultKeyBytes: KeyBytes | null | undefined, text: string) {
  if (!vaultKeyBytes) throw new Error('Vault is locked')
  const { iv, cipher } = await seal(await importAesKey(vaultKeyBytes), text)
  return [METADATA_TAG, iv, cipher].join('.')
}

export const isEncryptedVaultMetadata = (value: unknown) =>
  typeof value === 'string' && value.startsWith(`${METADATA_TAG}.`)

export async function decryptVaultMetadata(vaultKeyBytes: KeyBytes | null | undefined, value: string) {
  if (!isEncryptedVaultMetadata(value)) return value
  if (!vaultKeyBytes) throw new Error('Vault is locked')
  const [, iv, cipher] = value.split('.')
  if (!iv || !cipher) throw new Error('Invalid encrypted Vault metadata')
  return open(await importAesKey(vaultKeyBytes), iv, cipher)
}

export async function encryptItemPayload(itemKeyBytes: KeyBytes, payload: object) {
  const { iv, cipher } = await seal(await importAesKey(itemKeyBytes), JSON.stringify(payload))
  return { encryptedPayload: cipher, iv }
}

export async function decryptItemPayload(itemKeyBytes: KeyBytes, encryptedPayload: string, iv: string) {
  const text = await open(await importAesKey(itemKeyBytes), iv, encryptedPayload)
  return JSON.parse(text) as Record<string, unknown>
}

const RSA = { name: 'RSA-OAEP', hash: 'SHA-256' }
const importPublicKey = async (key: string) => crypto.subtle.importKey('spki', read(key), RSA, true, ['encrypt'])

export async function generateVaultKeyPair() {
  const shape = { ...RSA, modulusLength: 2048, publicExponent: new Uint8Array([1, 0, 1]) }
  const keyPair = await crypto.subtle.generateKey(shape, true, ['encrypt', 'decrypt'])
  const [publicKeyBase64, privateKeyBase64] = await Promise.all([
    crypto.subtle.exportKey('spki', keyPair.publicKey).then(write),
    crypto.subtle.exportKey('pkcs8', keyPair.privateKey).then(write),
  ])
  return { publicKeyBase64, privateKeyBase64, keyPair }
}

export const importVaultPrivateKey = async (key: string) =>
  crypto.subtle.importKey('pkcs8', read(key), RSA, true, ['decrypt'])

/** The public key that belongs to a private one: whoever computes theirs need not believe what the server says it is. */
export async function publicKeyOf(privateKey: CryptoKey) {
  const { kty, n, e } = await crypto.subtle.exportKey('jwk', privateKey)
  const publicKey = await crypto.subtle.importKey('jwk', { kty, n, e }, RSA, true, ['encrypt'])
  return write(await crypto.subtle.exportKey('spki', publicKey))
}

/** The key of an item, for whoever holds the private key beside this public one. */
export const wrapItemKeyForPublicKey = async (itemKeyBytes: KeyBytes, publicKey: string) =>
  write(await crypto.subtle.encrypt(RSA, await importPublicKey(publicKey), itemKeyBytes))

export const unwrapItemKeyWithPrivateKey = async (envelope: string, privateKey: CryptoKey): Promise<KeyBytes> =>
  new Uint8Array(await crypto.subtle.decrypt(RSA, privateKey, read(envelope)))

const checkPartOf = async (bytes: KeyBytes) =>
  new Uint8Array(await crypto.subtle.digest('SHA-256', bytes)).subarray(0, 4)

/** Five bits a letter. What is left over at the end is filled up with zeros. */
function spell(bytes: Uint8Array) {
  let bits = ''
  for (const byte of bytes) bits += byte.toString(2).padStart(8, '0')
  return (bits.match(/.{1,5}/g) ?? []).map(five => RECOVERY_ALPHABET[parseInt(five.padEnd(5, '0'), 2)]).join('')
}

function unspell(text: string, length: number): KeyBytes | undefined {
  const letters = text.toUpperCase().replaceAll('O', '0').replace(/[IL]/g, '1')
  const places = Array.from(letters, letter => RECOVERY_ALPHABET.indexOf(letter))
  const bits = places.map(place => place.toString(2).padStart(5, '0')).join('')
  const isWhole = places.length === Math.ceil((length * 8) / 5) && !places.includes(-1)
  if (!isWhole || bits.slice(length * 8).includes('1')) return
  return Uint8Array.from({ length }, (_, at) => parseInt(bits.slice(at * 8, at * 8 + 8), 2))
}

export async function generateRecoveryKey() {
  const keyBytes = newVaultKeyBytes()
  const body = spell(new Uint8Array([...keyBytes, ...(await checkPartOf(keyBytes))]))
  return { keyBytes, recoveryCode: [RECOVERY_PREFIX, ...(body.match(/.{1,4}/g) ?? [])].join('-') }
}

const invalidRecoveryKey = () => new Error('Invalid recovery key')

/** Reads what somebody has typed or pasted. Whatever is wrong with it, the answer is the same. */
export async function parseRecoveryKey(typed: string | null | undefined) {
  const text = (typed ?? '').replace(/[\s-]/g, '')
  const body = unspell(text.slice(RECOVERY_PREFIX.length), RECOVERY_BODY_BYTES)
  if (text.slice(0, RECOVERY_PREFIX.length).toUpperCase() !== RECOVERY_PREFIX || !body) throw invalidRecoveryKey()
  const keyBytes = body.slice(0, 32)
  const checkPart = await checkPartOf(keyBytes)
  if (!body.subarray(32).every((byte, at) => byte === checkPart[at])) throw invalidRecoveryKey()
  return keyBytes
}

export async function importRecoveryKey(keyBytes: KeyBytes) {
  if (keyBytes.length !== 32) throw invalidRecoveryKey()
  return importAesKey(keyBytes)
}
