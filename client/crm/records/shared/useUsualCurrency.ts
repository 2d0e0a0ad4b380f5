import { useRecords } from '#client/core/data/useRecords.ts'
import { localCurrency } from '#client/core/text/localCurrency.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'

/**
 * In which currency prices are written here, as long as nobody says another: that of the product which was changed last. Where there is none
 * yet, it is lira for whoever most likely counts in that.
 */
export function useUsualCurrency(isAsked = true, local?: string) {
  const { language } = useLanguage()
  const { records } = useRecords('CrmProduct', isAsked ? { sort: '-updated_date', projection: 'row', limit: 1 } : null)
  return records[0]?.currency ?? local ?? (localCurrency(language) === 'TRY' ? 'TRY' : 'IRR')
}
