import { isSame } from '#common/core/isSame.ts'
import type { RecordOf } from '#common/core/records.ts'
import { hasVariables } from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import {
  type EmailAttachment,
  type EmailDelivery,
  MOST_ATTACHMENTS,
  MOST_EMAIL_BYTES,
  MOST_RECIPIENTS,
} from '#common/email/compose/content.ts'
import type { EmailReview } from '#common/email/compose/functions.ts'
import { isShownInText } from '#common/email/compose/isShownInText.ts'
import { isEmailAddress, sameAddress } from '#common/email/compose/parseRecipients.ts'
import { isActiveFile } from '#common/email/read/mailFiles.ts'
import { sendingProblemOf } from '#common/email/setup/sendingProblemOf.ts'
import type { Reading } from '#server/core/feature.ts'
import { findFiles } from '#server/core/files/files.ts'
import { withoutClosedFiles } from '#server/core/files/namedFiles.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import {
  attachmentGone,
  attachmentHidden,
  draftGone,
  dueInThePast,
  emailTooLarge,
  noRecipients,
  tooManyAttachments,
  tooManyRecipients,
  unfilledText,
  wrongRecipient,
} from '#server/email/compose/errors.ts'
import { emailRefusal } from '#server/email/shared/errors.ts'
import { mayWriteFrom } from '#server/email/shared/mayWriteFrom.ts'
import { checkAnswered, checkRecipients } from '#server/email/shared/recordRecipients.ts'

type Reads = Pick<Reading, 'asSystem' | 'caller' | 'check' | 'findHiddenFiles' | 'get' | 'list' | 'queries' | 'signer'>

const usualDelivery: EmailDelivery = { mode: 'NOW', undoSeconds: 10 }

/** What a draft would send by now, with whatever keeps it from that refused. */
export async function readEmail(c: Reads, draft: RecordOf<'EmailDraft'>) {
  const mailbox = await c.get('MailboxConnection', draft.connectionId)
  const problem = sendingProblemOf(mailbox)
  if (problem) throw emailRefusal(problem)

  const recipients = draft.recipients.filter(
    ({ address }, at, all) => address.trim() && all.findIndex(other => sameAddress(other.address, address)) === at,
  )
  if (!recipients.length) throw noRecipients()
  if (recipients.length > MOST_RECIPIENTS) throw tooManyRecipients(MOST_RECIPIENTS)
  for (const { address } of recipients) if (!isEmailAddress(address.trim())) throw wrongRecipient(address)
  const about = draft.about && { ...draft.about, source_id: draft.reply?.sourceId }
  if (about) await checkRecipients(recipients, about, c)
  else if (draft.reply) await checkAnswered(recipients, await findThread(draft.reply.sourceId, c), c)
  if (about && hasVariables(`${draft.subject} ${draft.text}`)) throw unfilledText()

  const attachments = await findAttachments(c, draft)
  const delivery = draft.delivery ?? usualDelivery
  if (delivery.mode === 'SCHEDULED' && Date.parse(delivery.at) < Date.now()) throw dueInThePast()

  const sender = { name: mailbox.name, address: draft.from || mailbox.address }
  if (!(await mayWriteFrom(c, mailbox, sender.address))) throw emailRefusal('EMAIL_ALIAS_ENDED')
  const { subject, text, html, quote, reply, forward } = draft
  const sent = { sender, recipients, attachments, delivery, subject, text, html, quote, reply, forward, about }
  return { ...sent, reviewHash: hashOfReview(sent) }
}

/** The conversation to which a mail belongs, if the person may still read it. */
async function findThread(id: string, c: Reads) {
  const [mail] = await c.list('RetrievedMessage', { query: { id }, projection: 'row', limit: 1 })
  return mail?.threadId
}

const keyOf = (address = '') => /\/uploads\/platform\/([0-9a-f]{64})$/.exec(address)?.[1] ?? ''

/** The files as they are stored: whoever has saved the draft may have named any, and said anything of their sizes. */
async function findAttachments(c: Reads, draft: RecordOf<'EmailDraft'>) {
  const { text, html, quote, in_place_of: id } = draft
  const wanted = draft.attachments.filter(file => !file.content_id || isShownInText(file, draft))
  const hidden = await c.findHiddenFiles(wanted.map(({ file_url }) => keyOf(file_url)))
  const closed = wanted.find(({ file_url }) => hidden.includes(keyOf(file_url)))
  if (closed) throw attachmentHidden(closed.file_name)
  const { attachments } = await withoutClosedFiles(c.queries, draft.id, { attachments: wanted })
  if (attachments.filter(({ content_id }) => !content_id).length > MOST_ATTACHMENTS)
    throw tooManyAttachments(MOST_ATTACHMENTS)
  const stored = await findFiles(
    c.queries,
    attachments.map(({ file_url }) => keyOf(file_url)),
  )
  const [replaced] = id ? await c.list('OutgoingEmail', { query: { id }, projection: 'row', limit: 1 }) : []
  const found: EmailAttachment[] = []
  for (const attachment of attachments) {
    const { source, file_url, file_name } = attachment
    // Whoever reads the email in whose place this goes out has its files, also from one that its writer alone may read.
    const isSent = source && replaced?.attachments.some(each => isSame(each.source, source))
    const file = source
      ? await findReceived(isSent ? c.asSystem : c, source)
      : stored.find(({ key }) => key === keyOf(file_url))
    if (!file) throw attachmentGone(file_name)
    found.push({ ...attachment, file_type: file.type, size: file.size })
  }
  const words = [text, html, quote?.html, quote?.text].reduce((sum, part) => sum + Buffer.byteLength(part ?? ''), 0)
  if (found.reduce((sum, { size }) => sum + size, words) > MOST_EMAIL_BYTES)
    throw emailTooLarge(MOST_EMAIL_BYTES / 2 ** 20)
  return found
}

/** A file that came with a mail which the person may still read. */
async function findReceived(c: Pick<Reads, 'list'>, { sourceId, index }: NonNullable<EmailAttachment['source']>) {
  const [mail] = await c.list('RetrievedMessage', { query: { id: sourceId }, limit: 1 })
  const file = mail?.file && mail.parsed.attachments[index]
  // What could act on the device of whoever opens it is not handed on.
  return file && !isActiveFile(file.filename, file.contentType)
    ? { type: file.contentType, size: file.size }
    : undefined
}

/** What people look at before they send it. */
export async function reviewDraft({ draftId }: { draftId: string }, c: Reads): Promise<EmailReview> {
  const draft = await c.get('EmailDraft', draftId)
  if (draft.state !== 'DRAFT') throw draftGone()
  const { sender, recipients, attachments, delivery, reviewHash } = await readEmail(c, draft)
  return { sender, recipients, attachments, delivery, reviewHash }
}
