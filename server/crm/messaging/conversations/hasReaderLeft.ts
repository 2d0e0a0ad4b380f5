import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'

/**
 * Whether nobody reads there any more: it was a customer who has been erased, or since they have written last somebody has archived them, or has
 * taken out the number to which an answer would go.
 */
export async function hasReaderLeft(
  conversation: RecordOf<'CrmConversation'>,
  { asSystem: c }: Pick<Reading, 'asSystem'>,
) {
  const { id: conversation_id, contact, phone, customer_id } = conversation
  if (!contact) return true
  if (!customer_id) return false
  const query = { conversation_id, authorship: 'CUSTOMER' } as const
  const [[last], profiles] = await Promise.all([
    c.list('CrmMessage', { query, sort: '-created_date', limit: 1 }),
    c.list('CrmCustomer', { query: { id: await findProfileIds(customer_id, c) } }),
  ])
  const number = phone ?? contact
  const wasLater = (instant?: string | null) => !!instant && instant > (last?.created_date ?? '')
  const isTakenOut =
    !profiles.some(({ contact_keys = [] }) => contact_keys.includes(number)) &&
    profiles.some(({ retired_contacts = [] }) =>
      retired_contacts.some(each => each.normalized_value === number && wasLater(each.retired_at)),
    )
  return isTakenOut || wasLater(profiles.find(({ canonical_id }) => !canonical_id)?.archived_at)
}
