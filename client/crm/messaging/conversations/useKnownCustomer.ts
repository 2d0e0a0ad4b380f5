import { useRecords } from '#client/core/data/useRecords.ts'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Who writes there: who it was last time, or who has that number. Of several with the same one, somebody chooses. */
export function useKnownCustomer({ customer_id, phone }: RecordOf<'CrmConversation'>) {
  const { isHidden } = useFieldAccess()
  const isKnown = !!customer_id || !phone || isHidden('contact_points')
  const { records } = useRecords(
    'CrmCustomer',
    isKnown ? null : { query: { contact_keys: phone, archived_at: null, canonical_id: null }, limit: 2 },
  )
  return customer_id ?? (records.length === 1 ? records[0]!.id : '')
}
