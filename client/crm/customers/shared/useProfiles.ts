import { useMemo } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import type { RecordOf } from '#common/core/records.ts'
import { canonicalIdOf, MOST_PROFILES } from '#common/crm/customers/records.ts'

/** All profiles of one customer, the canonical one first, by any of them. Until the others are known, that one alone. */
export function useProfiles(customer: RecordOf<'CrmCustomer'> | undefined) {
  const canonical_id = customer && canonicalIdOf(customer)
  const { record: canonical = customer } = useRecord('CrmCustomer', canonical_id)
  const {
    records: others,
    isLoading,
    error,
    reload,
  } = useRecords(
    'CrmCustomer',
    canonical_id ? { query: { canonical_id }, sort: 'created_date', limit: MOST_PROFILES } : null,
  )
  const profiles = useMemo(
    () => (canonical ? [canonical, ...others.filter(({ id }) => id !== canonical.id)] : []),
    [canonical, others],
  )
  return { profiles, isLoading, error, reload }
}
