import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useCustomersOf } from '#client/crm/records/shared/useCustomersOf.ts'
import type { RecordOf } from '#common/core/records.ts'
import { coverageOf, type CoverageReason } from '#common/crm/operations/agreements/coverage.ts'

type Account = RecordOf<'CrmServiceAccount'>

/** Whose some service accounts are, what for, and whether they cover their customers now. */
export function useCoverage(accounts: readonly Account[]) {
  const customers = useCustomersOf(accounts)
  const ids = [...new Set(accounts.map(({ product_id }) => product_id))].toSorted()
  const products = useRecords('CrmProduct', ids.length ? { query: { id: ids }, limit: ids.length } : null).records
  const now = new Date(useMinute() * 60_000).toISOString()
  return {
    now,
    of(account: Account) {
      const customer = customers.get(account.customer_id)
      const product = products.find(({ id }) => id === account.product_id)
      // Until both are there, nobody knows.
      const reason: CoverageReason | undefined =
        customer && product ? coverageOf(account, { customer, product }, now) : undefined
      return { customer, product, reason }
    },
  }
}
