import { findChoice, isSameAmount, listedFor, needsReason } from '#common/crm/commercial/choosePrice.ts'
import { type PriceChoice, type ProductPrices, usualPrice } from '#common/crm/commercial/pricing/priceSources.ts'
import type { PricingSelection, StoredPricing, TypedQuotation, TypedQuoteLine } from '#common/crm/commercial/records.ts'
import { isQuantityOf, isSameProductUnit } from '#common/crm/products/units.ts'
import type { Reading } from '#server/core/feature.ts'
import { priceChanged, productGone, quantityTooFine, reasonMissing } from '#server/crm/commercial/errors.ts'
import { findPrices } from '#server/crm/commercial/pricing/findPrices.ts'

interface Priced {
  document: Pick<TypedQuotation, 'currency' | 'lines'>
  /** One for each item. Older versions have none. */
  pricingSelections?: readonly StoredPricing[]
  customer_id: string | undefined
}

async function readPrices(
  { document, pricingSelections = [], customer_id }: Priced,
  c: Reading,
  books: Pick<Reading, 'list'>,
) {
  const products = pricingSelections.flatMap(({ productId, bookId }) =>
    productId ? { id: productId, book_id: bookId } : [],
  )
  if (!products.length) return new Map<string, ProductPrices>()
  const found = await findPrices({ customer_id, currency: document.currency, products }, c, books)
  return new Map(found.map(prices => [prices.product.id, prices]))
}

/** The price books that the caller opens, and those from which the version before has its prices. */
export const openBooks = (before: readonly PricingSelection[] = [], c: Reading): Pick<Reading, 'list'> => ({
  async list(kind, search) {
    const [own, all] = await Promise.all([c.list(kind, search), c.asSystem.list(kind, search)])
    return all.filter(({ id }) => own.some(each => each.id === id) || before.some(({ bookId }) => bookId === id))
  },
})

/** Whether an item is offered as its price is meant: so much for one of the unit in which the product is sold now. */
const isPricedBy = (
  { unit, unitPrice }: Pick<TypedQuoteLine, 'unit' | 'unitPrice'>,
  choice: PriceChoice | undefined,
  { product }: ProductPrices,
) => !!choice && isSameAmount(choice.unitPrice, unitPrice) && isSameProductUnit(product.unit, unit)

/**
 * Refuses prices that somebody has seen, but which are others now, and those that are nobody's without a reason. `before` is how the
 * items of the version before are priced: a book that a colleague has chosen there goes on, also for those who can not open it.
 */
export async function checkPrices(
  priced: Required<Priced>,
  before: readonly PricingSelection[] | undefined,
  c: Reading,
): Promise<StoredPricing[]> {
  const prices = await readPrices(priced, c, openBooks(before, c))
  return priced.document.lines.map((line, at) => {
    const { productId, sourceKind, bookId, overrideReason } = priced.pricingSelections[at]!
    if (!productId) return { sourceKind: 'MANUAL' }
    const { name, quantity, unitPrice } = line
    const product = prices.get(productId)
    if (!product) throw productGone(name)
    if (!isQuantityOf(product.product, quantity)) throw quantityTooFine(name)
    const selection = { sourceKind, productId, bookId }
    const choice = findChoice(product, quantity, selection)
    if (sourceKind !== 'MANUAL' && !isPricedBy(line, choice, product)) throw priceChanged(name)
    const isOther = needsReason(line, choice)
    if (isOther && !overrideReason) throw reasonMissing(name)
    const usual = usualPrice(product, quantity)
    const listed = listedFor(product, quantity, selection)
    return {
      ...selection,
      ...(isOther && { overrideReason }),
      isUsual: !!choice && choice.sourceKind === usual?.sourceKind && choice.book?.id === usual.book?.id,
      ...(listed && { listed: { discountBps: listed.discountBps, taxBps: listed.taxBps } }),
      ...(usual && !isSameAmount(usual.unitPrice, unitPrice) && { insteadOf: usual.unitPrice }),
    }
  })
}

/** Whether it is still offered with the discount that belongs to its price. One that somebody has typed is theirs. */
const hasListedDiscount = (
  { discountBps, discountAmount }: TypedQuoteLine,
  { listed }: StoredPricing,
  choice: PriceChoice | undefined,
) => discountAmount != null || listed?.discountBps !== discountBps || choice?.discountBps === discountBps

/** The items whose price or discount is another now, or is gone with its product or its book. What somebody has typed stays what it is. */
export async function findChangedPrices(priced: Priced, c: Reading): Promise<{ name: string; isGone: boolean }[]> {
  // Whoever is asked to approve it may not know the customer.
  const prices = await readPrices(priced, { ...c, asSystem: c.asSystem, list: c.asSystem.list }, c.asSystem)
  return priced.document.lines.flatMap((line, at) => {
    const { name, quantity } = line
    const selection = priced.pricingSelections?.[at]
    if (!selection?.productId || selection.sourceKind === 'MANUAL') return []
    const product = prices.get(selection.productId)
    const choice = product && findChoice(product, quantity, selection)
    const isSame = product && isPricedBy(line, choice, product) && hasListedDiscount(line, selection, choice)
    return isSame ? [] : { name, isGone: !choice }
  })
}
