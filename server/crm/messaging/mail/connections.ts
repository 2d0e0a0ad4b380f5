import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/messaging/mail/functions.ts'
import { MOST_EMAIL_CONNECTIONS } from '#common/crm/messaging/mail/records.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { tooManyConversations } from '#server/crm/messaging/mail/errors.ts'
import { renewQuestions } from '#server/crm/messaging/mail/questions.ts'
import { isNews } from '#server/crm/messaging/mail/tellOfMail.ts'
import { listEmailConnections } from '#server/crm/messaging/shared/emailConnections.ts'
import { findMailedAnswer } from '#server/crm/messaging/shared/findUnansweredMessage.ts'
import { findUnanswered } from '#server/crm/operations/shared/offerReplies.ts'
import { answerLeft, awaitReply } from '#server/crm/operations/shared/replies.ts'
import { changeRecord } from '#server/crm/records/shared/changeRecord.ts'

interface Conversation {
  record_id: string
  connection_id: string
  thread_id: string
}

/** From now on a conversation belongs to a record, with all that comes later. */
export async function connectThread(conversation: Conversation, c: Changing) {
  const { record_id } = conversation
  await waitForTurn(c.queries, `emails of ${record_id}`)
  const known = await listEmailConnections(record_id, c.asSystem)
  if (known.some(({ thread_id }) => thread_id === conversation.thread_id)) return
  if (known.length === MOST_EMAIL_CONNECTIONS) throw tooManyConversations(MOST_EMAIL_CONNECTIONS)
  await c.asSystem.create('CrmEmailConnection', conversation)
}

/** Both ends stay as they are. */
export async function connectEmail(
  { record_id, source_id, linked, is_new }: InputOf<typeof functions.connectEmail>,
  c: Changing,
) {
  const { connectionId: connection_id, threadId: thread_id } = await c.get('RetrievedMessage', source_id, {
    projection: 'row',
  })
  const { kind } = await changeRecord(record_id, () => ({}), c)
  if (linked) {
    await connectThread({ record_id, connection_id, thread_id }, c)
    const since = kind === 'TICKET' ? await findUnanswered(record_id, c) : undefined
    if (since && isNews(since)) await awaitReply(c, record_id)
    const answer = is_new && !since ? await findMailedAnswer({ connection_id, thread_id }, c.asSystem) : undefined
    if (answer) await answerLeft(c, { record_id, ...answer })
  } else {
    const known = await c.asSystem.list('CrmEmailConnection', { query: { record_id, thread_id } })
    for (const { id } of known) await c.asSystem.remove('CrmEmailConnection', id)
  }
  await renewQuestions([{ connection_id, thread_id }], c)
  return { linked }
}
