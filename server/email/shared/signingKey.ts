import { generateKeyPair } from 'node:crypto'
import { promisify } from 'node:util'
import type { RecordOf } from '#common/core/records.ts'
import type { Queries } from '#server/core/database/database.ts'
import { readSecret } from '#server/core/outside/secrets.ts'
import type { Settings } from '#server/core/settings.ts'

/** Under this name a domain's DNS has the public part. */
const selector = 'ririda'

/** Takes a moment, so make it before the transaction that stores it: the private part with `saveSecret`, for the domain. */
export async function makeSigningKey() {
  const { publicKey, privateKey } = await promisify(generateKeyPair)('rsa', {
    modulusLength: 2048,
    publicKeyEncoding: { type: 'spki', format: 'der' },
    privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
  })
  return { signing: { selector, publicKey: publicKey.toString('base64') }, privateKey }
}

/** By which nodemailer signs the mails of a domain: `createTransport({ dkim })`. */
export async function readSigningKey(
  queries: Queries,
  settings: Settings,
  { id, name, signing }: Pick<RecordOf<'HostedDomain'>, 'id' | 'name' | 'signing'>,
) {
  const privateKey = signing && (await readSecret(queries, settings, id))
  return privateKey ? { domainName: name, keySelector: signing.selector, privateKey } : undefined
}
