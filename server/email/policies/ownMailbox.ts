import { forbidden, notFound } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'

/** A hosted mailbox of the caller. What it does by itself is the business of its owner alone, also where others share it. */
export async function takeOwnMailbox(c: Reading, connectionId: string) {
  const query = { connectionId, kind: 'MAILBOX' }
  const [[mailbox], [resource]] = await Promise.all([
    c.list('MailboxConnection', { query: { id: connectionId } }),
    c.asSystem.list('HostedResource', { query }),
  ])
  if (!mailbox || !resource) throw notFound()
  if (resource.ownerUserId !== c.caller.account) throw forbidden()
  return mailbox
}
