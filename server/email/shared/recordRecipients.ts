import type { InputOf } from '#common/core/functions.ts'
import {
  type EmailAbout,
  type EmailRecipient,
  mayGetEmail,
  type RecordRecipient,
} from '#common/email/compose/content.ts'
import type { listRecordRecipients } from '#common/email/compose/functions.ts'
import { sameAddress } from '#common/email/compose/parseRecipients.ts'
import { authorsOf } from '#common/email/read/authorsOf.ts'
import { notFound } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { recipientNotPermitted, recipientUnknown } from '#server/email/compose/errors.ts'

type Reads = Pick<Reading, 'asSystem' | 'caller' | 'check' | 'get' | 'list' | 'queries' | 'signer'>
type Find = (record_id: string, c: Reads) => Promise<RecordRecipient[]>
type FindUnwilling = (threadId: string, c: Pick<Reads, 'asSystem' | 'signer'>) => Promise<string[]>

let find: Find | undefined
let findUnwilling: FindUnwilling | undefined

/**
 * Says to whom mails about a record can go, and refuses whoever may not write for it. And who of the customers in a conversation gets no more
 * mail. It stands in a file `offerToEmail.ts`, which is found by its name.
 */
export const offerRecordRecipients = (offered: Find, ofConversation: FindUnwilling) => {
  find = offered
  findUnwilling = ofConversation
}

/** Whom an answer reaches that has this mail before it. Whoever answers their own mail writes anew. */
async function findAnswered(sourceId: string, c: Reads) {
  const [mail] = await c.list('RetrievedMessage', { query: { id: sourceId }, projection: 'row', limit: 1 })
  if (!mail) return []
  const { from, to, cc, replyTo } = mail.parsed
  const mailbox = await c.get('MailboxConnection', mail.connectionId)
  const isOwn = (address: string) => sameAddress(address, mailbox.address)
  if (!from.some(({ address }) => isOwn(address))) return [...from, ...replyTo, ...to, ...cc]
  // The form of a website writes from there too, for its visitor.
  return authorsOf(mail.parsed, isOwn).filter(({ address }) => !isOwn(address))
}

export async function findRecordRecipients(
  { record_id, sourceId }: InputOf<typeof listRecordRecipients>,
  c: Reads,
): Promise<RecordRecipient[]> {
  if (!find) throw notFound()
  const [people, answered] = await Promise.all([find(record_id, c), sourceId ? findAnswered(sourceId, c) : []])
  return people.map(person => ({
    ...person,
    ...(answered.some(({ address }) => sameAddress(address, person.address)) && { isAnswered: true }),
  }))
}

/** Refuses a mail about a record that would reach others, or somebody who has not agreed to it. */
export async function checkRecipients(
  recipients: readonly EmailRecipient[],
  { record_id, purpose, source_id: sourceId }: EmailAbout,
  c: Reads,
) {
  const people = await findRecordRecipients({ record_id, sourceId }, c)
  for (const { address } of recipients) {
    const known = people.filter(person => sameAddress(person.address, address))
    if (!known.length) throw recipientUnknown(address)
    if (!known.some(person => mayGetEmail(person, purpose))) throw recipientNotPermitted(address)
  }
}

/** Refuses an answer to customers who want no more mail or are archived, also where nobody says that it is about their record. */
export async function checkAnswered(
  recipients: readonly EmailRecipient[],
  threadId: string | undefined,
  c: Pick<Reads, 'asSystem' | 'signer'>,
) {
  const unwilling = threadId ? ((await findUnwilling?.(threadId, c)) ?? []) : []
  const refused = recipients.find(({ address }) => unwilling.some(other => sameAddress(other, address)))
  if (refused) throw recipientNotPermitted(refused.address)
}
