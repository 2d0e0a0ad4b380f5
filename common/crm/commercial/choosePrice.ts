import { compareDecimals, type Decimal } from '#common/core/decimals.ts'
import {
  type PriceChoice,
  priceChoices,
  type ProductPrices,
  usualPrice,
} from '#common/crm/commercial/pricing/priceSources.ts'
import type { PricingSelection, TypedQuoteLine } from '#common/crm/commercial/records.ts'

/** What a product costs from where somebody has chosen its price. Nothing if that has none for so many, or if the price is typed. */
export const findChoice = (
  prices: ProductPrices,
  quantity: Decimal,
  { sourceKind, bookId }: Pick<PricingSelection, 'sourceKind' | 'bookId'>,
) => priceChoices(prices, quantity).find(choice => choice.sourceKind === sourceKind && choice.book?.id === bookId)

/** The discount and the tax that belong to the price of an item: also to a typed one, until somebody types these too. */
export const listedFor = (prices: ProductPrices, quantity: Decimal, selection: PricingSelection) =>
  selection.sourceKind === 'MANUAL' ? usualPrice(prices, quantity) : findChoice(prices, quantity, selection)

/**
 * Whether somebody has to say why a product is offered so: for a price that the customer does not have, or another tax than its price book
 * says. The catalogue knows no taxes.
 */
export function needsReason(line: Partial<TypedQuoteLine>, choice: PriceChoice | undefined) {
  if (!choice || choice.requiresOverride) return true
  if (choice.sourceKind !== 'PRICE_BOOK') return false
  const { taxBps, levyBps, taxBase = 'DISCOUNTED_NET', levyBase = 'DISCOUNTED_NET', documentDiscountEligible } = line
  const isTaxedOtherwise = taxBps !== choice.taxBps || !!levyBps || documentDiscountEligible === false
  return isTaxedOtherwise || taxBase !== 'DISCOUNTED_NET' || levyBase !== 'DISCOUNTED_NET'
}

/** Whether two amounts are the same, however they are written. */
export const isSameAmount = (one: Decimal, other: Decimal) => !compareDecimals(one, other)
