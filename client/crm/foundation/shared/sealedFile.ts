import {
  decryptVaultText,
  deriveVaultPassphraseKey,
  encryptVaultText,
  newVaultKdfParams,
  type VaultKdfParams,
} from '#client/vault/shared/vaultCrypto.ts'
import { isRecord } from '#common/core/isRecord.ts'

// What people take along from the CRM lies in files on their devices, which open only with a passphrase. It is kept nowhere.

export const PASSPHRASE_LENGTHS = { least: 16, most: 512 }
export const isPassphrase = ({ length }: string) =>
  length >= PASSPHRASE_LENGTHS.least && length <= PASSPHRASE_LENGTHS.most

const isBase64 = (value: unknown, form: RegExp) => typeof value === 'string' && form.test(value)

/** Only what this writes itself: a file from elsewhere could ask for a key that keeps the device busy for hours. */
const isKdf = (kdf: unknown): kdf is VaultKdfParams =>
  isRecord(kdf) &&
  kdf.method === 'PBKDF2' &&
  kdf.hash === 'SHA-256' &&
  kdf.iterations === 600_000 &&
  isBase64(kdf.salt, /^[A-Za-z0-9+/]{22}==$/)

const isEncrypted = (encrypted: unknown) =>
  isRecord(encrypted) &&
  Object.keys(encrypted).length === 2 &&
  isBase64(encrypted.iv, /^[A-Za-z0-9+/]{16}$/) &&
  isBase64(encrypted.cipher, /^[A-Za-z0-9+/]+={0,2}$/)

/** The text of a file that holds this. `format` says what it is. Each has a new salt. */
export async function sealFile(format: string, content: object, passphrase: string) {
  const kdf = newVaultKdfParams()
  const key = await deriveVaultPassphraseKey(passphrase, kdf)
  return JSON.stringify({ format, kdf, encrypted: await encryptVaultText(key, JSON.stringify(content)) })
}

/** What such a file holds. It fails for a wrong passphrase as for a file that somebody has changed. */
export async function openSealedFile(format: string, text: string, passphrase: string): Promise<unknown> {
  const file: unknown = JSON.parse(text)
  if (
    !isRecord(file) ||
    Object.keys(file).length !== 3 ||
    file.format !== format ||
    !isKdf(file.kdf) ||
    typeof file.encrypted !== 'string'
  )
    throw new Error('Not such a file')
  if (!isEncrypted(JSON.parse(file.encrypted))) throw new Error('Not encrypted')
  return JSON.parse(await decryptVaultText(await deriveVaultPassphraseKey(passphrase, file.kdf), file.encrypted))
}
