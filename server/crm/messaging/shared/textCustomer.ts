import type { RecordOf } from '#common/core/records.ts'
import type { SenderLine } from '#common/crm/messaging/conversations/records.ts'
import type { MessageTemplatePurpose } from '#common/crm/messaging/templates/records.ts'
import type { RecordRecipient } from '#common/email/compose/content.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { readTextOptions, writeText } from '#server/crm/messaging/conversations/texts.ts'
import { textsClosed } from '#server/crm/messaging/errors.ts'
import { noNumber, textConsentMissing } from '#server/crm/messaging/texts/errors.ts'

async function listOwn({ id: record_id, customer_id }: RecordOf<'CrmRecord'>, c: Reading) {
  const [{ lines, recipients }, profiles] = await Promise.all([
    readTextOptions({ record_id }, c),
    findProfileIds(customer_id, c),
  ])
  return { lines, own: recipients.filter(person => profiles.includes(person.customer_id)) }
}
const permits = <Person extends RecordRecipient>(own: readonly Person[], purpose: MessageTemplatePurpose) =>
  own.filter(person => person.permitted.includes(purpose))
const findOnly = <Person extends RecordRecipient>(permitted: readonly Person[]) =>
  new Set(permitted.map(({ address }) => address)).size === 1 ? permitted[0] : undefined

/** The only number of a customer that may get such texts. Nobody is there to say which of several is meant. */
export const findTextReader = async (record: RecordOf<'CrmRecord'>, purpose: MessageTemplatePurpose, c: Reading) =>
  findOnly(permits((await listOwn(record, c)).own, purpose))

/** Texts the customer of a record. */
export async function textCustomer(
  record: RecordOf<'CrmRecord'>,
  { from, ...written }: { body: string; purpose: MessageTemplatePurpose; from?: SenderLine },
  c: Changing,
) {
  const { lines, own } = await listOwn(record, c)
  if (!lines.length) throw textsClosed()
  const permitted = permits(own, written.purpose)
  const reader = findOnly(permitted)
  const isOpen = ({ refused }: RecordRecipient) => !refused?.includes(written.purpose)
  if (!reader) throw (!permitted.length && own.some(isOpen) ? textConsentMissing : noNumber)()
  const { customer_id, address } = reader
  return writeText({ ...written, record_id: record.id, customer_id, address }, c, from && { from })
}
