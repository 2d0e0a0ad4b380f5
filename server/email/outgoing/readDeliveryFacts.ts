import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/email/outgoing/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { threadIdOf } from '#server/email/shared/threadIdOf.ts'

type Read = typeof functions.readDeliveryFacts

/** What came back for a message that was sent: such mails stand in its conversation. */
export async function readDeliveryFacts({ outgoing_id }: InputOf<Read>, c: Reading): Promise<AnswerOf<Read>> {
  const { connectionId, messageId, threadId: own = '' } = await c.get('OutgoingEmail', outgoing_id)
  if (!messageId) return { items: [] }
  // An old report that names this message alone stands in a conversation of its own.
  const threadId = [own, threadIdOf(connectionId, { messageId })]
  const mails = await c.list('RetrievedMessage', { query: { connectionId, threadId }, projection: 'row', limit: 500 })
  const items = mails.flatMap(({ id: sourceId, created_date: createdAt, parsed }) =>
    parsed.inReplyTo === messageId || parsed.references.includes(messageId)
      ? (parsed.reports ?? []).map(report => ({ ...report, sourceId, createdAt }))
      : [],
  )
  return { items }
}
