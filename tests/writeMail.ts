import { randomBytes } from 'node:crypto'
import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { createTransport, type SendMailOptions } from 'nodemailer'
import type { Queries } from '#server/core/database/database.ts'
import { addressOf, storeFile } from '#server/core/files/files.ts'

/** A message as it would lie on a mail server. */
export async function writeMail(message: SendMailOptions) {
  const sent = await createTransport({ streamTransport: true, buffer: true }).sendMail(message)
  return sent.message as Buffer
}

/** Makes this the original of a mail that `fillMailbox` has made, as if it had been received. */
export async function layMail(queries: Queries, dataFolder: string, id: string, message: SendMailOptions | string) {
  const written = typeof message === 'string' ? Buffer.from(message) : await writeMail(message)
  const key = randomBytes(32).toString('hex')
  await mkdir(join(dataFolder, 'files'), { recursive: true })
  await writeFile(join(dataFolder, 'files', key), written)
  const facts = { name: 'mail.eml', type: 'message/rfc822', size: written.length, sha256: key, isOpen: false }
  await storeFile(queries, { key, account: '', ...facts })
  await queries.query(
    `update record set doc = jsonb_set(doc || jsonb_build_object('file', $2::text), '{parsed,subject}', to_jsonb($4::text)), keys = keys || $3::text
      where kind = 'RetrievedMessage' and id = $1`,
    [id, addressOf(key), `uploads/${key}`, typeof message === 'string' ? '' : (message.subject ?? '')],
  )
}
