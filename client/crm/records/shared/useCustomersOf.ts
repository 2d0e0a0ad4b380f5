import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { RecordOf } from '#common/core/records.ts'
import { nameOfCustomer } from '#common/crm/customers/records.ts'

/** The customers of some records, by their ids. */
export function useCustomersOf(records: readonly Pick<RecordOf<'CrmRecord'>, 'customer_id'>[]) {
  const ids = [...new Set(records.map(({ customer_id }) => customer_id))].toSorted()
  const search = ids.length ? { query: { id: ids }, limit: ids.length } : null
  const { records: customers } = useRecords('CrmCustomer', search)
  const { language } = useLanguage()
  return useMemo(
    () => new Map(customers.map(customer => [customer.id, { ...customer, name: nameOfCustomer(customer, language) }])),
    [customers, language],
  )
}
