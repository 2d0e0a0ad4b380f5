import { compareDecimals, type Decimal } from '#common/core/decimals.ts'
import { groupBy } from '#common/core/groupBy.ts'
import { MOST_PRICE_BANDS, type PriceBand } from '#common/crm/commercial/pricing/records.ts'

type Range = Pick<PriceBand, 'productId' | 'minQuantity' | 'maxQuantity'>

export interface BandFault {
  productId: string
  /** EMPTY: no quantity is in it. OVERLAP: a quantity has two prices. */
  kind: 'EMPTY' | 'OVERLAP' | 'MANY'
  /** The quantity from which on the fault shows. */
  at: Decimal
}

export const byQuantity = (one: Pick<Range, 'minQuantity'>, other: Pick<Range, 'minQuantity'>) =>
  compareDecimals(one.minQuantity, other.minQuantity)

/** Why these can not be the prices of one version. */
export function faultOfBands(bands: readonly Range[]): BandFault | undefined {
  for (const [productId, own] of groupBy(bands, band => band.productId)) {
    if (own.length > MOST_PRICE_BANDS) return { productId, kind: 'MANY', at: '0' }
    const sorted = own.toSorted(byQuantity)
    for (const [at, { minQuantity, maxQuantity }] of sorted.entries()) {
      if (maxQuantity !== null && compareDecimals(minQuantity, maxQuantity) >= 0)
        return { productId, kind: 'EMPTY', at: minQuantity }
      const next = sorted[at + 1]
      if (next && (maxQuantity === null || compareDecimals(next.minQuantity, maxQuantity) < 0))
        return { productId, kind: 'OVERLAP', at: next.minQuantity }
    }
  }
  return undefined
}
