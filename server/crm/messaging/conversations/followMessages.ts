import { isSame } from '#common/core/isSame.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'
import { sectionOfChannel } from '#common/crm/messaging/conversations/channels.ts'
import { hasVisitorLeft, outcomeOf, statesOf } from '#common/crm/messaging/conversations/records.ts'
import { isTicketOver } from '#common/crm/records/recordLabels.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'
import type { Changing, Followed, Reading } from '#server/core/feature.ts'
import { isOptOut } from '#server/crm/consent/shared/optOutByText.ts'
import { findKeepers } from '#server/crm/foundation/shared/access/findKeepers.ts'
import { newsOfLoss, settleLoss } from '#server/crm/messaging/conversations/settleLoss.ts'
import { takeBackups } from '#server/crm/messaging/conversations/textOutcomes.ts'
import { findSettled, tellReaders } from '#server/crm/messaging/shared/customerWrote.ts'
import { askedAt, findSpokenAnswer } from '#server/crm/messaging/shared/findUnansweredMessage.ts'
import { answerLeft, answerLost } from '#server/crm/operations/shared/replies.ts'
import { stopAfterLost } from '#server/crm/sequences/shared/stopAfterLost.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'

type Conversation = RecordOf<'CrmConversation'>
type Message = RecordOf<'CrmMessage'>

/**
 * Decides what counts as answered, on every channel and whoever says what has become of a message. A customer waits, and what their ticket was
 * promised goes on, until a colleague's answer has left, and again if it has not arrived after all. Whoever has written that hears of it.
 */
export async function followMessages(changes: Followed<'CrmMessage'>[], c: Changing) {
  await takeBackups(changes, c)
  for (const { id, action, changed } of changes) {
    if (action !== 'created' && !changed.state) continue
    const [message] = await c.asSystem.list('CrmMessage', { query: { id } })
    const outcome = outcomeOf(message?.state)
    const before = outcomeOf(changed.state?.from)
    if (message && before === 'LOST' && outcome !== before) await settleLoss(message.conversation_id, c)
    if (message?.authorship !== 'STAFF' || (outcome === before && outcome !== 'LOST')) continue
    const conversation = await renewStanding(message.conversation_id, c)
    if (outcome === before) continue
    const { record_id } = conversation
    if (record_id && !message.is_automatic) {
      const answer = { record_id, message_id: id, written_at: message.created_date }
      if (outcome === 'SENT') {
        const { created_by: author, asks_reply, left_at } = message
        await answerLeft(c, { ...answer, author, asks_reply, left_at })
      } else if (outcome === 'LOST' || before === 'SENT') await answerLost(c, answer)
    }
    if (outcome !== 'LOST' || action !== 'updated') continue
    if (record_id && message.is_automatic) await stopAfterLost(c, record_id, changed.state)
    await tellAuthor(c, message, conversation)
  }
}

/**
 * Has a conversation say again whether somebody waits there: what is written is not all on which that depends. Once nobody does, that they had
 * written is no news any more. `isTakenUp`: it is about to belong to a record, which says how else they are reached.
 */
export async function renewStanding(id: string, c: Changing, isTakenUp = false) {
  let isSettled = false
  const conversation = await c.asSystem.update('CrmConversation', id, async conversation => {
    const next = await readStanding(conversation, c, isTakenUp)
    const { is_waiting = null, waiting_since = null, lost_as = null } = conversation
    // A visitor who has left without an answer stands only there.
    isSettled = !!is_waiting && !next.is_waiting && !hasVisitorLeft(conversation)
    return isSame(next, { is_waiting, waiting_since, lost_as }) ? {} : next
  })
  if (isSettled) await settleForAll(c, await findSettled(`CrmConversation ${id}`, conversation.record_id, c))
  return conversation
}

const findLast = async (
  conversation_id: string,
  query: NonNullable<SearchOf<'CrmMessage'>['query']>,
  { asSystem }: Pick<Reading, 'asSystem'>,
) => {
  const ours = { ...query, conversation_id, authorship: 'STAFF' } as const
  return (await asSystem.list('CrmMessage', { query: ours, sort: '-created_date', limit: 1 }))[0]
}

/** What a colleague has written there last that has left. */
export const findAnswer = (conversation_id: string, c: Pick<Reading, 'asSystem'>) =>
  findLast(conversation_id, { state: statesOf('SENT'), is_automatic: null }, c)

/** Whether somebody waits there for an answer, and whether the last one has left. */
async function readStanding(conversation: Conversation, c: Pick<Reading, 'asSystem'>, isTakenUp: boolean) {
  const { id: conversation_id, channel, record_id, contact } = conversation
  const isErased = channel !== 'PORTAL' && !contact
  const [record] = record_id ? await c.asSystem.list('CrmRecord', { query: { id: record_id } }) : []
  const answers = [
    await findAnswer(conversation_id, c),
    record_id ? await findSpokenAnswer(record_id, c.asSystem) : undefined,
  ]
  const answered = answers
    .flatMap(answer => answer?.created_date ?? [])
    .toSorted()
    .at(-1)
  const last = await findLast(conversation_id, { state: statesOf('SENT', 'LOST') }, c)
  const written = await c.asSystem.list('CrmMessage', {
    query: { conversation_id, authorship: 'CUSTOMER' },
    where: answered ? [{ field: 'created_date', texts: [answered, ''], isRange: true }] : [],
    sort: 'created_date',
    limit: 20,
  })
  // Whoever resolves a ticket has settled what is said there. Nobody can answer a visitor who has left, unless a ticket says how.
  const isSettled =
    isErased ||
    (record ? !!record.archived_at || isTicketOver(record.status) : !isTakenUp && hasVisitorLeft(conversation))
  const unanswered = !isSettled && written.find(({ body }) => channel !== 'SMS' || !isOptOut(body))
  return {
    is_waiting: unanswered ? (true as const) : null,
    waiting_since: unanswered ? askedAt(unanswered) : null,
    lost_as: last && outcomeOf(last.state) === 'LOST' ? last.state : null,
  }
}

/** Or whoever is there in their place. */
async function tellAuthor(c: Changing, { state, sender_email, created_by }: Message, conversation: Conversation) {
  const { id, record_id, channel } = conversation
  const [record] = record_id ? await c.asSystem.list('CrmRecord', { query: { id: record_id } }) : []
  const title = state === 'UNKNOWN' ? 'A message may not have been sent' : 'A message was not sent'
  const people = await findKeepers(c, { owner_email: sender_email ?? created_by, team_id: record?.team_id })
  await tellReaders(
    c,
    conversation,
    people.map(({ email }) => email),
    {
      event: 'reports',
      type: 'CRM_MESSAGE_NOT_SENT',
      title,
      url: record
        ? `/CRM?section=${sectionOfRecord(record.kind)}&record=${record.id}&conversation=${id}`
        : `/CRM?section=${sectionOfChannel(channel)}&conversation=${id}`,
      group: newsOfLoss(id),
    },
  )
}
