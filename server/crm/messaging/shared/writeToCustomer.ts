import type { RecordOf } from '#common/core/records.ts'
import { type EmailPurpose, mayGetEmail, type RecordRecipient, refusesEmail } from '#common/email/compose/content.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { textIn } from '#server/crm/messaging/copy.ts'
import { consentMissing, customerUnreachable } from '#server/crm/messaging/mail/errors.ts'
import { listRecipients } from '#server/crm/messaging/mail/listRecipients.ts'
import { sendFromMailbox } from '#server/email/shared/sendFromMailbox.ts'

interface Letter {
  subject: string
  text: string
  purpose: EmailPurpose
  /** The mailbox from which it leaves, if somebody has chosen one. */
  from?: string
}

async function listOwn({ id, customer_id }: RecordOf<'CrmRecord'>, c: Reading) {
  const [recipients, profiles] = await Promise.all([listRecipients(id, c), findProfileIds(customer_id, c)])
  return recipients.filter(person => profiles.includes(person.customer_id))
}
const findOnly = (own: readonly RecordRecipient[]) =>
  new Set(own.map(({ address }) => address.toLowerCase())).size === 1 ? own[0] : undefined

/** The only address of a customer that may get such mail. Nobody is there to say which of several is meant. */
export const findEmailReader = async (record: RecordOf<'CrmRecord'>, purpose: EmailPurpose, c: Reading) =>
  findOnly((await listOwn(record, c)).filter(person => mayGetEmail(person, purpose)))

/** How whoever reads news ends them, in the letters of these. */
const wayOut = (text: string) =>
  textIn(/[\u0600-\u06ff]/.test(text) ? 'fa' : /[ğışİ]/.test(text) ? 'tr' : 'en')(
    'If you want no more news from us, answer with this one word: unsubscribe',
  )

/** Writes to the customer of a record from a mailbox of the caller. Answers the email. */
export async function writeToCustomer(record: RecordOf<'CrmRecord'>, { purpose, ...letter }: Letter, c: Changing) {
  const own = await listOwn(record, c)
  const permitted = own.filter(person => mayGetEmail(person, purpose))
  const reader = findOnly(permitted)
  const isOpen = (person: RecordRecipient) => !refusesEmail(person, purpose)
  if (!reader) throw (!permitted.length && own.some(isOpen) ? consentMissing : customerUnreachable)()
  const text = purpose === 'MARKETING' ? `${letter.text}\n\n${wayOut(letter.text)}` : letter.text
  return sendFromMailbox(c, { ...letter, text, to: [reader.address], about: { record_id: record.id, purpose } })
}
