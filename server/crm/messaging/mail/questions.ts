import type { RecordOf } from '#common/core/records.ts'
import { isTicketOver } from '#common/crm/records/recordLabels.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing, Followed } from '#server/core/feature.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { isNews, isOwn, newsOfSender } from '#server/crm/messaging/mail/tellOfMail.ts'
import { findSettled } from '#server/crm/messaging/shared/customerWrote.ts'
import { listEmailConnections } from '#server/crm/messaging/shared/emailConnections.ts'
import { findUnansweredEmails } from '#server/crm/messaging/shared/findUnansweredMessage.ts'
import type { MailConversation } from '#server/crm/messaging/shared/readCustomerEmails.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'

/** With so many open, a notice more or less counts for nothing. */
const MOST_QUESTIONS = 500

/** Has conversations by mail say again whether somebody waits there for an answer: whoever has read a mail has not answered it. */
export async function renewQuestions(conversations: readonly MailConversation[], c: Changing) {
  const byThread = new Map(conversations.map(conversation => [conversation.thread_id, conversation]))
  for (const { thread_id, connection_id } of byThread.values()) {
    await waitForTurn(c.queries, `question ${thread_id}`)
    const [known] = await c.asSystem.list('CrmEmailQuestion', { query: { thread_id }, limit: 1 })
    const question = await findQuestion({ thread_id, connection_id }, c)
    if (known && question?.message_id === known.message_id && question.record_id === known.record_id) continue
    if (known) await c.asSystem.remove('CrmEmailQuestion', known.id)
    if (question) await c.asSystem.create('CrmEmailQuestion', question)
    else if (known) {
      const news = await findSettled(`CrmEmail ${thread_id}`, known.record_id, c)
      await settleForAll(c, [...news, ...(await findSettledNews(known, c))])
    }
  }
}

/** What those who share a mailbox were told of a sender, if that has no other question there. */
async function findSettledNews({ connection_id, message_id }: RecordOf<'CrmEmailQuestion'>, c: Changing) {
  const others = await c.asSystem.list('CrmEmailQuestion', { query: { connection_id }, limit: MOST_QUESTIONS })
  const id = [message_id, ...others.map(other => other.message_id)]
  const mails = await c.asSystem.list('RetrievedMessage', { query: { id }, projection: 'row', limit: id.length })
  const news = await newsOfSender(mails, c)
  const settled = news[mails.findIndex(mail => mail.id === message_id)]
  return settled && news.filter(each => each === settled).length === 1 ? [settled] : []
}

/** Whoever resolves a ticket has settled what was said there. What comes for an archived record is new. */
const isOpenTo = ({ status, archived_at }: RecordOf<'CrmRecord'>, waiting_since: string) =>
  archived_at ? waiting_since > archived_at : !isTicketOver(status)

/** What somebody asks there would wait for nobody, because all records to which that belongs are closed. */
export const findOverlooked = async (conversation: MailConversation, c: Changing) =>
  (await findQuestion(conversation, c)) ? undefined : findQuestion(conversation, c, () => true)

/** What somebody has asked about a record since then that waits for an answer, whether it is open or not: the first of each conversation. */
export async function findAskedSince(since: string, record_id: string, c: Changing) {
  const asked: NonNullable<Awaited<ReturnType<typeof findQuestion>>>[] = []
  for (const conversation of await listEmailConnections(record_id, c.asSystem)) {
    const question = await findQuestion(conversation, c, ({ id }, at) => id === record_id && at >= since)
    if (question) asked.push(question)
  }
  return asked
}

/** The first mail there to which somebody waits for an answer. In a mailbox of one person, only customers are asked about. */
async function findQuestion(conversation: MailConversation, c: Changing, isOpen = isOpenTo) {
  const { connection_id: id, thread_id } = conversation
  const [mailbox] = await c.asSystem.list('MailboxConnection', { query: { id } })
  const about = await c.asSystem.list('CrmEmailConnection', { query: { thread_id }, limit: 100 })
  if (!mailbox || (mailbox.kind !== 'SHARED' && !about.length)) return
  const ids = about.map(({ record_id }) => record_id)
  const records = ids.length ? await c.asSystem.list('CrmRecord', { query: { id: ids }, limit: ids.length }) : []
  for (const mail of await findUnansweredEmails([conversation], ids, c.asSystem)) {
    const { id: message_id, created_date: waiting_since } = mail
    // What lay there before it was connected, others have looked after.
    if (waiting_since < mailbox.created_date) continue
    const open = records.filter(record => isOpen(record, waiting_since))
    if ((records.length && !open.length) || !(await isAtHand(mail, c)) || (await isOwn(mail, c))) continue
    const record_id = open.find(({ archived_at }) => !archived_at)?.id
    return { ...conversation, ...(record_id && { record_id }), message_id, waiting_since }
  }
}

/** Whoever files a mail away, or deletes it, has settled it. */
async function isAtHand({ folderIds }: RecordOf<'RetrievedMessage'>, c: Changing) {
  const where = [{ field: 'specialUse' as const, texts: ['', 'INBOX'] }]
  return folderIds.length > 0 && (await c.asSystem.list('MailFolder', { query: { id: folderIds }, where })).length > 0
}

export async function followMails(changes: Followed<'RetrievedMessage'>[], c: Changing) {
  const ids = changes.filter(({ action, changed }) => action !== 'updated' || changed.folderIds).map(({ id }) => id)
  if (!ids.length) return
  const inside = c.as(systemOf(c.caller.workspace))
  const mails = await inside.list('RetrievedMessage', { query: { id: ids }, projection: 'row', limit: ids.length })
  const asked = await inside.list('CrmEmailQuestion', { query: { message_id: ids }, limit: ids.length })
  const fresh = mails.filter(({ created_date, parsed }) => isNews(created_date) && !parsed.isAutomatic)
  await renewQuestions(
    [...fresh.map(({ connectionId, threadId }) => ({ connection_id: connectionId, thread_id: threadId })), ...asked],
    inside,
  )
}
