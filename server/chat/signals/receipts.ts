import { isNewWithinWeek } from '#common/chat/isNewWithinWeek.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'

/** Numbers count within a conversation, or within one of its threads. */
export type Counted = Pick<RecordOf<'ChatMessage'>, 'channel_id' | 'number' | 'parent_message_id'>

/** Notes that the caller has seen everything up to this message by now. */
export async function noteSeen(c: Changing, { channel_id, number, parent_message_id }: Counted) {
  const id = fixedId('receipt', parent_message_id ?? channel_id, c.caller.account)
  const now = new Date().toISOString()
  const known = (await c.asSystem.list('ChatReceipt', { query: { id }, limit: 1 }))[0]
  if (!known) {
    const draft = { id, channel_id, root_message_id: parent_message_id ?? null, email: c.caller.email }
    await c.asSystem.create('ChatReceipt', { ...draft, steps: [{ number, at: now }] })
    return
  }
  if (known.steps.at(-1)!.number >= number) return
  await c.asSystem.update('ChatReceipt', id, ({ steps }) => {
    if (steps.at(-1)!.number >= number) return {}
    // Of what was seen long ago, the last step says enough.
    const old = steps.findLastIndex(({ at }) => !isNewWithinWeek({ firstSeenAt: at }))
    return { steps: [...steps.slice(Math.max(0, old)), { number, at: now }] }
  })
}

/** When somebody else than its sender has first seen a message. */
export async function findFirstSeen(
  c: Pick<Changing, 'asSystem'>,
  { channel_id, number, parent_message_id, sender_id }: Counted & { sender_id: string },
) {
  const query = { channel_id, root_message_id: parent_message_id ?? null }
  const receipts = await c.asSystem.list('ChatReceipt', { query, limit: 100_000 })
  return receipts
    .flatMap(({ email, steps }) => (email === sender_id ? [] : (steps.find(step => step.number >= number)?.at ?? [])))
    .toSorted()[0]
}

/** Up to which numbers messages were seen more than a week ago: the caller's own by others, and those of others by the caller. */
export async function findClosed(c: Pick<Reading, 'asSystem' | 'caller'>, channel_id: string, root?: string) {
  const query = { channel_id, root_message_id: root ?? null }
  const receipts = await c.asSystem.list('ChatReceipt', { query, limit: 1000 })
  const closed = { own: 0, others: 0 }
  for (const { email, steps } of receipts) {
    const seen = steps.findLast(({ at }) => !isNewWithinWeek({ firstSeenAt: at }))?.number ?? 0
    const whose = email === c.caller.email ? 'others' : 'own'
    closed[whose] = Math.max(closed[whose], seen)
  }
  return closed
}
