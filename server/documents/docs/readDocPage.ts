import { readAccount } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'
import { docPage } from '#server/documents/shared/docPage.ts'

/** A document as its reader prints it. */
export async function readDocPage(id: string, c: Reading) {
  const [doc, reader, registrations] = await Promise.all([
    c.get('Doc', id),
    readAccount(c.queries, c.caller.account),
    c.asSystem.list('OfficialRegistration', { query: { record_id: id, entity: 'Doc' }, sort: 'issued_at' }),
  ])
  const numbers = registrations.map(({ number }) => number)
  return { html: docPage(doc, reader.language_preference ?? 'en', numbers), name: [doc.title, ...numbers].join(' ') }
}
