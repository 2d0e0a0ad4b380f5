import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { RecordOf } from '#common/core/records.ts'
import { canonicalIdOf, nameOfCustomer } from '#common/crm/customers/records.ts'

const byId = (id: string[]) => (id.length ? { query: { id }, limit: id.length } : null)

/**
 * The customers of some records, by the ids that these name, as these profiles are. Each is called like the canonical one, as
 * `useCustomerName` has it.
 */
export function useCustomersOf(records: readonly Pick<RecordOf<'CrmRecord'>, 'customer_id'>[]) {
  const ids = [...new Set(records.map(({ customer_id }) => customer_id))].toSorted()
  const { records: profiles } = useRecords('CrmCustomer', byId(ids))
  const { records: canonical } = useRecords(
    'CrmCustomer',
    byId([...new Set(profiles.flatMap(({ canonical_id }) => canonical_id ?? []))]),
  )
  const { language } = useLanguage()
  return useMemo(() => {
    const named = new Map([...profiles, ...canonical].map(each => [each.id, nameOfCustomer(each, language)]))
    return new Map(
      profiles.map(profile => [
        profile.id,
        { ...profile, name: named.get(canonicalIdOf(profile)) ?? named.get(profile.id)! },
      ]),
    )
  }, [profiles, canonical, language])
}
