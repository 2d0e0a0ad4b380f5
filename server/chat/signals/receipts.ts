import type { getChatMessageInfo, getChatMessageReceipts } from '#common/chat/functions.ts'
import { isNewWithinWeek } from '#common/chat/isNewWithinWeek.ts'
import type { SeenStep } from '#common/chat/records.ts'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { findReaders } from '#server/chat/shared/findReaders.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import { forbidden, notFound } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { readOwnOfAll } from '#server/core/records/readOwnOfAll.ts'

type Message = Pick<RecordOf<'ChatMessage'>, 'channel_id' | 'parent_message_id'>

/** What somebody has seen by now, after they have seen all up to this number. Of what was long ago, the last step says enough. */
export function withStep(steps: SeenStep[] = [], number: number) {
  if ((steps.at(-1)?.number ?? 0) >= number) return steps
  const old = steps.findLastIndex(({ at }) => !isNewWithinWeek({ firstSeenAt: at }))
  return [...steps.slice(Math.max(0, old)), { number, at: new Date().toISOString() }]
}

/** By account, what each person has seen of a conversation, or of the thread in which a message stands. */
async function readSteps({ queries }: Pick<Reading, 'queries'>, { channel_id, parent_message_id }: Message) {
  const states = parent_message_id
    ? await readOwnOfAll(queries, 'ReplyReadState', parent_message_id)
    : await readOwnOfAll(queries, 'ChatReadState', channel_id)
  return [...states].map(([account, { seen = [], delivered = [] }]) => ({ account, steps: seen, delivered }))
}

/** When somebody else than its sender has first seen a message. */
export async function findFirstSeen(c: Pick<Reading, 'queries'>, message: RecordOf<'ChatMessage'>) {
  const [[sender], all] = await Promise.all([findPeople(c.queries, [message.sender_id]), readSteps(c, message)])
  return all
    .flatMap(({ account, steps }) =>
      account === sender?.id ? [] : (steps.find(({ number }) => number >= message.number)?.at ?? []),
    )
    .toSorted()[0]
}

/** Up to which numbers messages were seen more than a week ago: the caller's own by others, and those of others by the caller. */
export async function findClosed(c: Pick<Reading, 'queries' | 'caller'>, message: Message) {
  const closed = { own: 0, others: 0 }
  for (const { account, steps } of await readSteps(c, message)) {
    const seen = steps.findLast(({ at }) => !isNewWithinWeek({ firstSeenAt: at }))?.number ?? 0
    const whose = account === c.caller.account ? 'others' : 'own'
    closed[whose] = Math.max(closed[whose], seen)
  }
  return closed
}

export async function readReceipts(
  { channelId, parentMessageId }: InputOf<typeof getChatMessageReceipts>,
  c: Reading,
): Promise<AnswerOf<typeof getChatMessageReceipts>> {
  if (parentMessageId && (await c.get('ChatMessage', parentMessageId)).channel_id !== channelId) throw notFound()
  const channel = await c.get('ChatChannel', channelId)
  const [readers, all] = await Promise.all([
    findReaders(c, c.asSystem, channel),
    readSteps(c, { channel_id: channelId, parent_message_id: parentMessageId }),
  ])
  const others = new Set(readers.flatMap(({ id }) => (id === c.caller.account ? [] : id)))
  const seen: Record<number, number> = {}
  for (const { account, steps } of all) {
    const last = steps.at(-1)
    if (last && others.has(account)) seen[last.number] = (seen[last.number] ?? 0) + 1
  }
  return { seen, recipientCount: others.size }
}

/** When somebody had got as far as a number, or by when: of what is older, `withStep` keeps only the last step. */
function findStep(steps: SeenStep[], number: number) {
  const step = steps.find(each => each.number >= number)
  if (!step) return {}
  return step !== steps[0] || isNewWithinWeek({ firstSeenAt: step.at }) ? { at: step.at } : { by: step.at }
}

/** When a message has reached each of the others, and when they have seen it. Only who wrote it is told. */
export async function readMessageInfo(
  { messageId }: InputOf<typeof getChatMessageInfo>,
  c: Reading,
): Promise<AnswerOf<typeof getChatMessageInfo>> {
  const message = await c.get('ChatMessage', messageId)
  if (message.sender_id !== c.caller.email) throw forbidden()
  const channel = await c.get('ChatChannel', message.channel_id)
  const [readers, all] = await Promise.all([findReaders(c, c.asSystem, channel), readSteps(c, message)])
  const stepsOf = new Map(all.map(each => [each.account, each]))
  const recipients = readers
    .filter(({ id }) => id !== c.caller.account)
    .map(({ id, email }) => {
      const { steps = [], delivered = [] } = stepsOf.get(id) ?? {}
      const seen = findStep(steps, message.number)
      const arrived = findStep(delivered, message.number)
      return { email, seenAt: seen.at, seenBy: seen.by, deliveredAt: arrived.at, deliveredBy: arrived.by }
    })
  return { recipients }
}
