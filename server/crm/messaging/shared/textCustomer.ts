import type { RecordOf } from '#common/core/records.ts'
import type { SenderLine } from '#common/crm/messaging/conversations/records.ts'
import type { MessageTemplatePurpose } from '#common/crm/messaging/templates/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { writeText } from '#server/crm/messaging/conversations/texts.ts'
import { listRecipients } from '#server/crm/messaging/mail/listRecipients.ts'
import { noNumber } from '#server/crm/messaging/texts/errors.ts'

/** Texts the customer of a record at their only number that may get it: nobody is there to say which of several is meant. */
export async function textCustomer(
  { id: record_id, customer_id }: RecordOf<'CrmRecord'>,
  { from, ...written }: { body: string; purpose: MessageTemplatePurpose; from?: SenderLine },
  c: Changing,
) {
  const [people, profiles] = await Promise.all([listRecipients(record_id, c, 'PHONE'), findProfileIds(customer_id, c)])
  const own = people.filter(
    person => profiles.includes(person.customer_id) && person.permitted.includes(written.purpose),
  )
  const [only] = own
  if (!only || new Set(own.map(({ address }) => address)).size > 1) throw noNumber()
  const { customer_id: reached, address } = only
  return writeText({ ...written, record_id, customer_id: reached, address }, c, from && { from })
}
