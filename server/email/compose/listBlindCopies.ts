import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'

/**
 * To whom else a mail was to go that its author may not send any more: whoever takes it over sends it to all of them. Its author knows them
 * anyway.
 */
export async function listBlindCopies({ outgoing_id }: { outgoing_id: string }, c: Reading) {
  const { code, created_by, takenOverBy } = await c.get('OutgoingEmail', outgoing_id)
  const isOpen = created_by === c.caller.email || (code === 'EMAIL_WRITER_LEFT' && !takenOverBy)
  const [author] = isOpen ? await findPeople(c.queries, [created_by]) : []
  if (!author) return []
  const own = c.systemIn(c.caller.workspace, author.id)
  const [kept] = await own.list('OutgoingBlindCopies', { query: { outgoingId: outgoing_id }, limit: 1 })
  return (kept?.recipients ?? []).map(({ role, address, name }) => ({ role, address, name }))
}
