import { useRecords } from '#client/core/data/useRecords.ts'

/** In which currency prices are written here, as long as nobody says another: that of the product which was changed last. */
export function useUsualCurrency(isAsked = true, first = 'IRR') {
  const { records } = useRecords('CrmProduct', isAsked ? { sort: '-updated_date', projection: 'row', limit: 1 } : null)
  return records[0]?.currency ?? first
}
