import type { RecordOf } from '#common/core/records.ts'
import { type EmailPurpose, mayGetEmail } from '#common/email/compose/content.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { textIn } from '#server/crm/messaging/copy.ts'
import { customerUnreachable } from '#server/crm/messaging/mail/errors.ts'
import { listRecipients } from '#server/crm/messaging/mail/listRecipients.ts'
import { sendFromMailbox } from '#server/email/shared/sendFromMailbox.ts'

interface Letter {
  subject: string
  text: string
  purpose: EmailPurpose
  /** The mailbox from which it leaves, if somebody has chosen one. */
  from?: string
}

/** The only address of a customer that may get such mail. Nobody is there to say which of several is meant. */
export async function findEmailReader({ id, customer_id }: RecordOf<'CrmRecord'>, purpose: EmailPurpose, c: Reading) {
  const [recipients, profiles] = await Promise.all([listRecipients(id, c), findProfileIds(customer_id, c)])
  const own = recipients.filter(person => profiles.includes(person.customer_id) && mayGetEmail(person, purpose))
  return new Set(own.map(({ address }) => address.toLowerCase())).size === 1 ? own[0] : undefined
}

/** How whoever reads news ends them, in the letters of these. */
const wayOut = (text: string) =>
  textIn(/[\u0600-\u06ff]/.test(text) ? 'fa' : /[ğışİ]/.test(text) ? 'tr' : 'en')(
    'If you want no more news from us, answer with this one word: unsubscribe',
  )

/** Writes to the customer of a record from a mailbox of the caller. */
export async function writeToCustomer(record: RecordOf<'CrmRecord'>, { purpose, ...letter }: Letter, c: Changing) {
  const reader = await findEmailReader(record, purpose, c)
  if (!reader) throw customerUnreachable()
  const text = purpose === 'MARKETING' ? `${letter.text}\n\n${wayOut(letter.text)}` : letter.text
  await sendFromMailbox(c, { ...letter, text, to: [reader.address], about: { record_id: record.id, purpose } })
}
