import type { RecordOf } from '#common/core/records.ts'
import type { SenderLine } from '#common/crm/messaging/conversations/records.ts'
import type { MessageTemplatePurpose } from '#common/crm/messaging/templates/records.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { readTextOptions, writeText } from '#server/crm/messaging/conversations/texts.ts'
import { noNumber } from '#server/crm/messaging/texts/errors.ts'

/** The only number of a customer that may get such texts. Nobody is there to say which of several is meant. */
export async function findTextReader(
  { id: record_id, customer_id }: RecordOf<'CrmRecord'>,
  purpose: MessageTemplatePurpose,
  c: Reading,
) {
  const [{ recipients }, profiles] = await Promise.all([
    readTextOptions({ record_id }, c),
    findProfileIds(customer_id, c),
  ])
  const own = recipients.filter(person => profiles.includes(person.customer_id) && person.permitted.includes(purpose))
  return new Set(own.map(({ address }) => address)).size === 1 ? own[0] : undefined
}

/** Texts the customer of a record. */
export async function textCustomer(
  record: RecordOf<'CrmRecord'>,
  { from, ...written }: { body: string; purpose: MessageTemplatePurpose; from?: SenderLine },
  c: Changing,
) {
  const reader = await findTextReader(record, written.purpose, c)
  if (!reader) throw noNumber()
  const { customer_id, address } = reader
  return writeText({ ...written, record_id: record.id, customer_id, address }, c, from && { from })
}
