import type { RecordOf } from '#common/core/records.ts'
import { type EmailPurpose, mayGetEmail } from '#common/email/compose/content.ts'
import type { Changing } from '#server/core/feature.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { customerUnreachable } from '#server/crm/messaging/mail/errors.ts'
import { listRecipients } from '#server/crm/messaging/mail/listRecipients.ts'
import { sendFromMailbox } from '#server/email/shared/sendFromMailbox.ts'

interface Letter {
  subject: string
  text: string
  purpose: EmailPurpose
}

/** Writes to the customer of a record from a mailbox of the caller, if the customer has agreed to such mail. */
export async function writeToCustomer(
  { id: record_id, customer_id }: RecordOf<'CrmRecord'>,
  { purpose, ...letter }: Letter,
  c: Changing,
) {
  const [recipients, profiles] = await Promise.all([listRecipients(record_id, c), findProfileIds(customer_id, c)])
  const first = recipients.find(person => profiles.includes(person.customer_id) && mayGetEmail(person, purpose))
  if (!first) throw customerUnreachable()
  await sendFromMailbox(c, { ...letter, to: [first.address], about: { record_id, purpose } })
}
