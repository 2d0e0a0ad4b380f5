import type { RecordOf } from '#common/core/records.ts'
import type { QueueEmail } from '#common/email/compose/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { draftGone, emailChanged, emailTakenOver } from '#server/email/compose/errors.ts'
import { readEmail } from '#server/email/compose/readEmail.ts'
import { writeBody } from '#server/email/compose/writeMessage.ts'
import { sendOutgoing } from '#server/email/outgoing/sendOutgoing.ts'
import { newsOfEmail } from '#server/email/outgoing/tellOfOutgoing.ts'
import { newThread } from '#server/email/shared/newThread.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'

/**
 * What its author may not send any more goes out once, by whoever takes it over first: until they take that back or discard it. Its author may
 * be back: then it goes on, or they have taken it back.
 */
export async function takeOver(c: Changing, { id, in_place_of }: RecordOf<'EmailDraft'>, isTaken = true) {
  const [email] = in_place_of ? await c.list('OutgoingEmail', { query: { id: in_place_of }, limit: 1 }) : []
  if (email)
    await c.asSystem.update('OutgoingEmail', email.id, ({ state, takenOverBy, created_by }) => {
      const isOpen = created_by === c.caller.email ? state !== 'CANCELLED' : state === 'BLOCKED'
      const isOthers = takenOverBy ? takenOverBy !== id : !isOpen
      if (isOthers && isTaken) throw emailTakenOver()
      return isOthers ? {} : { takenOverBy: isTaken ? id : null }
    })
}

/** Puts a mail into the queue as it was reviewed. Its draft waits until it has gone out: somebody may take it back. */
export async function queueEmail({ draftId, reviewHash }: QueueEmail, c: Changing) {
  const [own] = await c.list('EmailDraft', { query: { id: draftId }, limit: 1 })
  if (!own) throw draftGone()
  const draft = await c.asSystem.update('EmailDraft', draftId, ({ state }) => {
    if (state !== 'DRAFT') throw draftGone() // of two who send it, one does
    return { state: 'QUEUED' as const }
  })
  const email = await readEmail(c, draft)
  if (email.reviewHash !== reviewHash) throw emailChanged()
  await takeOver(c, draft)
  const { sender, recipients, attachments, delivery, subject, reply, about } = email
  const [answered] = reply ? await c.list('RetrievedMessage', { query: { id: reply.sourceId }, limit: 1 }) : []
  const { messageId, inReplyTo, references = [] } = answered?.parsed ?? {}
  const before = references.length || !inReplyTo ? references : [inReplyTo]
  const people = recipients.map(person => ({ ...person, address: person.address.trim() }))
  const blind = people.filter(({ role }) => role === 'BCC')
  const isScheduled = delivery.mode === 'SCHEDULED'
  const { id, notBefore } = await c.asSystem.create('OutgoingEmail', {
    connectionId: draft.connectionId,
    contextKind: 'MAILBOX',
    formatVersion: 3,
    state: 'QUEUED',
    draftId,
    subject,
    fromName: sender.name,
    fromAddress: sender.address,
    recipients: people.filter(({ role }) => role !== 'BCC'),
    ...writeBody(email),
    attachments: attachments.map(({ id, file_name, file_type, size, file_url, source, content_id }) => ({
      id,
      filename: file_name,
      contentType: file_type,
      size,
      inline: !!content_id,
      contentId: content_id,
      file_url,
      source,
    })),
    delivery: isScheduled ? { mode: 'SCHEDULED', timeZone: delivery.timeZone } : { mode: 'NOW' },
    notBefore: isScheduled ? delivery.at : new Date(Date.now() + delivery.undoSeconds * 1000).toISOString(),
    references: messageId ? [...before, messageId] : [],
    ...(about && newThread(draft.connectionId, sender.address)),
    ...(answered && { threadId: answered.threadId }),
    about,
    snippet: draft.snippet,
  })
  await settleForAll(c, [newsOfEmail({ id, draftId })])
  const { workspace, account } = c.caller
  if (blind.length) await c.asSystem.create('OutgoingBlindCopies', { outgoingId: id, recipients: blind })
  await c.start(sendOutgoing, { workspace, account, id }, { after: new Date(notBefore) })
  return { id }
}
