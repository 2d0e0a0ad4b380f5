import { compareDecimals, type Decimal } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { PriceBand } from '#common/crm/commercial/pricing/records.ts'

/** Where the price of an item can come from. */
export const PRICE_SOURCE_KINDS = ['DEFAULT_PRODUCT', 'PRICE_BOOK', 'MANUAL'] as const
export type PriceSourceKind = (typeof PRICE_SOURCE_KINDS)[number]

/** A price that the server knows: that of the catalogue, or one of a price book. */
export interface PriceSource extends Omit<PriceBand, 'productId'> {
  sourceKind: Exclude<PriceSourceKind, 'MANUAL'>
  /** The price book that says so, and which of its versions. */
  book?: { id: string; name: string; version: number }
  /** The customer has this book. */
  isAssigned?: boolean
}

export interface ProductPrices {
  product: Pick<
    RecordOf<'CrmProduct'>,
    'id' | 'name' | 'code' | 'kind' | 'unit' | 'quantityDecimals' | 'unitConversions' | 'archived'
  >
  /** For all quantities: those of the customer's own book, then that of the catalogue, then others. */
  sources: PriceSource[]
}

/** One that can be taken for a quantity. */
export interface PriceChoice extends PriceSource {
  /** The customer has another price: who takes this one says why. */
  requiresOverride: boolean
}

export const isInBand = ({ minQuantity, maxQuantity }: Pick<PriceBand, 'minQuantity' | 'maxQuantity'>, of: Decimal) =>
  compareDecimals(minQuantity, of) <= 0 && (maxQuantity === null || compareDecimals(of, maxQuantity) < 0)

/** What so many of a product can cost, in the order in which people choose from it. */
export function priceChoices({ sources }: Pick<ProductPrices, 'sources'>, quantity: Decimal): PriceChoice[] {
  const fitting = sources.filter(source => isInBand(source, quantity))
  const hasAssigned = fitting.some(source => source.isAssigned)
  return fitting.map(source => ({ ...source, requiresOverride: hasAssigned && !source.isAssigned }))
}

/** What it costs unless somebody says otherwise: what the customer has, or else the price of the catalogue. */
export const usualPrice = (prices: Pick<ProductPrices, 'sources'>, quantity: Decimal) =>
  priceChoices(prices, quantity).find(({ isAssigned, sourceKind }) => isAssigned || sourceKind === 'DEFAULT_PRODUCT')
