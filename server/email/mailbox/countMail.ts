import type { MailCounts } from '#common/email/mailbox/functions.ts'
import type { Reading } from '#server/core/feature.ts'

/** Nobody has more inboxes, nor looks at so many mails that are out of their sight. */
const MOST = 1000

const addTo = (counts: Record<string, number>, key: string, count: number) => {
  counts[key] = (counts[key] ?? 0) + count
}

export async function countMail(_: object, c: Reading): Promise<MailCounts> {
  const now = new Date().toISOString()
  const [inboxes, snoozed, muted] = await Promise.all([
    c.list('MailFolder', { query: { specialUse: 'INBOX' }, limit: MOST }),
    c.list('MailMetadata', { where: [{ field: 'snoozedUntil', texts: [now, ''], isRange: true }], limit: MOST }),
    c.list('MailMetadata', { query: { muted: true }, limit: MOST }),
  ])
  const [returnsAt] = snoozed.flatMap(({ snoozedUntil }) => snoozedUntil ?? []).toSorted()
  const counts: MailCounts = { unread: {}, snoozed: {}, ...(returnsAt && { returnsAt }) }
  for (const { connectionId } of snoozed) addTo(counts.snoozed, connectionId, 1)
  if (!inboxes.length) return counts

  const unreadIn = inboxes.map(({ id }) => id)
  const hidden = [...new Set([...snoozed, ...muted].map(({ sourceId }) => sourceId))]
  const [byMailbox, unseen] = await Promise.all([
    c.count('RetrievedMessage', 'connectionId', { query: { unreadIn } }),
    c.count('RetrievedMessage', 'connectionId', { query: { id: hidden, unreadIn } }),
  ])
  for (const [mailbox, count] of Object.entries(byMailbox)) addTo(counts.unread, mailbox, count)
  for (const [mailbox, count] of Object.entries(unseen)) addTo(counts.unread, mailbox, -count)
  return counts
}
