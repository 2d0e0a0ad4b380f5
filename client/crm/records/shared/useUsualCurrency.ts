import { useRecords } from '#client/core/data/useRecords.ts'
import { localCurrency } from '#client/core/text/localCurrency.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { RecordOf } from '#common/core/records.ts'

/** The newest deal that says in what the team sells. Whoever sees no amounts goes by the newest of all. */
export const findPriced = (deals: readonly RecordOf<'CrmRecord'>[]) =>
  deals.find(({ amount }) => amount === undefined || !!Number(amount))

/**
 * In which currency prices are written here, as long as nobody says another: that of the product which was changed last, or else of the newest
 * deal with an amount. Where there is none yet, it is lira for whoever most likely counts in that.
 */
export function useUsualCurrency(isAsked = true, local?: string) {
  const { language } = useLanguage()
  const { records, isLoading } = useRecords(
    'CrmProduct',
    isAsked ? { sort: '-updated_date', projection: 'row', limit: 1 } : null,
  )
  const isOpen = isAsked && !local && !isLoading && !records.length
  const { records: deals } = useRecords('CrmRecord', isOpen ? { query: { kind: 'DEAL' }, limit: 20 } : null)
  return (
    records[0]?.currency ?? local ?? findPriced(deals)?.currency ?? (localCurrency(language) === 'TRY' ? 'TRY' : 'IRR')
  )
}
