import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { canonicalIdOf, MOST_PROFILES } from '#common/crm/customers/records.ts'

/** The ids of all profiles of a customer, by any of them: what belongs to the customer names one of these. */
export function useProfileIds(id: string) {
  const { record } = useRecord('CrmCustomer', id)
  const canonical_id = record ? canonicalIdOf(record) : id
  const others = useRecords(
    'CrmCustomer',
    record ? { query: { canonical_id }, sort: 'created_date', limit: MOST_PROFILES } : null,
  )
  return [canonical_id, ...others.records.map(each => each.id)]
}
