import { useText } from '#client/crm/commercial/pricing/copy.ts'
import { type BandRow, toEntries } from '#client/crm/commercial/pricing/priceDraft.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { faultOfBands } from '#common/crm/commercial/pricing/faultOfBands.ts'
import { MOST_PRICE_BANDS, MOST_PRICE_ENTRIES } from '#common/crm/commercial/pricing/records.ts'

/** Why these can not be published, in words. */
export function useBandFault(
  rows: readonly BandRow[],
  { effectiveFrom, effectiveUntil }: { effectiveFrom: string; effectiveUntil: string },
) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const count = rows.filter(({ now }) => now).length
  if (count > MOST_PRICE_ENTRIES)
    return t('A version has {0} prices at most. Take out {1}.', MOST_PRICE_ENTRIES, count - MOST_PRICE_ENTRIES)
  if (effectiveUntil && effectiveUntil < effectiveFrom) return t('It ends before it begins.')
  // The others are as they were published: to look at thousands with each key would hold it up.
  const changed = new Set(rows.flatMap(({ isChanged, product }) => (isChanged ? product.productId : [])))
  const fault = faultOfBands(toEntries(rows.filter(({ product }) => changed.has(product.productId))))
  if (!fault) return
  const name = rows.find(({ product }) => product.productId === fault.productId)!.product.productName
  switch (fault.kind) {
    case 'MANY':
      return t('“{0}” can have {1} prices at most.', name, MOST_PRICE_BANDS)
    case 'EMPTY':
      return t('“{0}” from {1}: the quantity ends before it begins.', name, decimal(fault.at))
    case 'OVERLAP':
      return t('“{0}” has two prices from {1} on.', name, decimal(fault.at))
  }
}
