import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { numberOf } from '#server/crm/messaging/shared/numberOf.ts'

async function readStanding(conversation: RecordOf<'CrmConversation'>, { asSystem: c }: Pick<Reading, 'asSystem'>) {
  const { id: conversation_id, customer_id } = conversation
  if (!customer_id) return { isTakenOut: false, isArchived: false }
  const query = { conversation_id, authorship: 'CUSTOMER' } as const
  const [last] = await c.list('CrmMessage', { query, sort: '-created_date', limit: 1 })
  const profiles = await c.list('CrmCustomer', { query: { id: await findProfileIds(customer_id, c) } })
  const number = numberOf(conversation)
  const wasLater = (instant?: string | null) => !!instant && instant > (last?.created_date ?? '')
  const isTakenOut =
    !profiles.some(({ contact_keys = [] }) => contact_keys.includes(number ?? '')) &&
    profiles.some(({ retired_contacts = [] }) =>
      retired_contacts.some(each => each.normalized_value === number && wasLater(each.retired_at)),
    )
  return { isTakenOut, isArchived: wasLater(profiles.find(({ canonical_id }) => !canonical_id)?.archived_at) }
}

/** Whether somebody has taken the number of a conversation out of its customer since they have written last: by now it may be another one's. */
export const isNumberTakenOut = async (...about: Parameters<typeof readStanding>) =>
  (await readStanding(...about)).isTakenOut

/** Whether somebody is reached there by their number. In other chats they stay who they are when they get another one. */
export const isByNumber = ({ channel }: Pick<RecordOf<'CrmConversation'>, 'channel'>) =>
  channel === 'SMS' || channel === 'WHATSAPP'

/** Whether no answer reaches them there any more: their number is gone, or they were archived since, or erased. */
export async function hasReaderLeft(...about: Parameters<typeof readStanding>) {
  if (!about[0].contact) return true
  const { isTakenOut, isArchived } = await readStanding(...about)
  return (isTakenOut && isByNumber(about[0])) || isArchived
}
