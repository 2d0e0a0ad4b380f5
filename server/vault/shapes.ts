import { createPublicKey } from 'node:crypto'
import { z } from 'zod'
import { vaultPlaceholders } from '#common/vault/vault.ts'

/** The forms in which devices encrypt. Nothing else is taken, so that no readable word gets here by mistake. */

const base64 = '(?:[A-Za-z0-9+/]{4})*(?:[A-Za-z0-9+/]{2}==|[A-Za-z0-9+/]{3}=)?'
const isBase64 = new RegExp(`^${base64}$`)
/** The same for megabytes, at which that pattern would look for too long. */
const isLongBase64 = (text: string) =>
  text.length % 4 === 0 && /^[A-Za-z0-9+/]*$/.test(text.slice(0, -2)) && isBase64.test(text.slice(-4))
/** Every text ends with 16 bytes that prove nobody has touched it. */
const SHORTEST = 24
const said = 'This is not encrypted.'

const bytes = (count: number) => {
  const length = 4 * Math.ceil(count / 3)
  return z
    .string()
    .length(length, said)
    .regex(isBase64, said)
    .meta({ examples: [Buffer.alloc(count).toString('base64')] })
}

/** `encryptVaultText` and `encryptVaultKeyBytes` on the device. */
const sealedText = z
  .string()
  .max(8000)
  .regex(new RegExp(`^\\{"iv":"[A-Za-z0-9+/]{16}","cipher":"(?=[^"]{${SHORTEST},})${base64}"\\}$`), said)

export const iv = bytes(12)
export const envelope = bytes(256)
/** Files lie inside items, some MB in each field for them. */
export const MOST_MEGABYTES = 16
export const encryptedPayload = z
  .string()
  .min(SHORTEST, said)
  .max(MOST_MEGABYTES * 2 ** 20)
  .refine(isLongBase64, said)

/** `encryptVaultMetadata` on the device. */
export const metadata = z
  .string()
  .max(2000)
  .regex(new RegExp(`^zk1\\.[A-Za-z0-9+/]{16}\\.(?=.{${SHORTEST},})${base64}$`), said)
/** The same for the keys of a thousand people. */
export const knownKeys = z
  .string()
  .max(800_000)
  .refine(text => /^zk1\.[A-Za-z0-9+/]{16}\..{24}/.test(text) && isLongBase64(text.slice(21)), said)

const isRsaKey = (key: string) => {
  try {
    const { asymmetricKeyType, asymmetricKeyDetails } = createPublicKey({
      key: Buffer.from(key, 'base64'),
      format: 'der',
      type: 'spki',
    })
    return asymmetricKeyType === 'rsa' && asymmetricKeyDetails?.modulusLength === 2048
  } catch {
    return false
  }
}
export const publicKey = z.string().max(1000).refine(isRsaKey, 'This is no public key of a vault.')

export const passwordCopy = {
  kdfParams: z.object({
    method: z.literal('PBKDF2'),
    hash: z.literal('SHA-256'),
    iterations: z.literal(600_000),
    salt: bytes(16),
  }),
  wrappedVaultKey: sealedText,
  encryptedPrivateKey: sealedText,
}
export const recoveryCopy = { recoveryWrappedVaultKey: sealedText, recoveryEncryptedPrivateKey: sealedText }

/** Stand where somebody could send a title. */
export const placeholders = {
  title: z.literal(vaultPlaceholders.title),
  type: z.literal(vaultPlaceholders.type),
  tags: z.array(z.never()),
}
