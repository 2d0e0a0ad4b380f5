import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { compareDecimals, type Decimal } from '#common/core/decimals.ts'
import { groupBy } from '#common/core/groupBy.ts'
import { isSame } from '#common/core/isSame.ts'
import type { RecordOf } from '#common/core/records.ts'
import { bpsToPercent, percentToBps } from '#common/crm/commercial/percents.ts'
import type { BookEntry } from '#common/crm/commercial/pricing/functions.ts'
import type { PriceEntry } from '#common/crm/commercial/pricing/records.ts'
import { isAmount } from '#common/crm/records/isAmount.ts'

/** As the draft of the next version of a price book is called. */
export const pricesOf = (book: string) => `prices ${book}`

/** Stands for a text that is no number yet. */
export const WRONG = '-'

/** A price while somebody writes it: a number that is missing is an empty text. */
export interface TypedBand extends Pick<BookEntry, 'productId' | 'productName' | 'productCode' | 'unit'> {
  minQuantity: Decimal
  /** Empty too where it holds for any larger quantity. */
  maxQuantity: Decimal
  unitPrice: Decimal
  /** Percentages. */
  discount: Decimal
  tax: Decimal
}

/** What somebody has changed of the last version, by its prices, beside those that are new. Null: it ends. */
export type TypedBands = Readonly<Record<string, TypedBand | null>>

/** A price of a version, and what is to become of it. */
export interface BandRow {
  key: string
  product: Pick<BookEntry, 'productId' | 'productName' | 'productCode' | 'unit'>
  /** Missing of a new one. */
  before?: BookEntry
  /** Missing of one that ends. */
  now?: TypedBand
  isChanged: boolean
  /** Its product is named here. */
  isFirst: boolean
}

const toTyped = ({ maxQuantity, discountBps, taxBps, hasEnded: _ended, ...entry }: BookEntry): TypedBand => ({
  ...entry,
  maxQuantity: maxQuantity ?? '',
  discount: bpsToPercent(discountBps),
  tax: bpsToPercent(taxBps),
})

/** Most prices stay as they are, and so do their rows: a list draws them once. */
const standing = new WeakMap<BookEntry, BandRow>()

function toRow(before: BookEntry, isFirst: boolean, typed: TypedBands): BandRow {
  const key = `${before.productId} ${before.minQuantity}`
  const now = typed[key]
  if (now !== undefined && !before.hasEnded)
    return { key, product: before, before, now: now ?? undefined, isChanged: true, isFirst }
  let row = standing.get(before)
  if (!row) {
    row = {
      key,
      product: before,
      before,
      now: before.hasEnded ? undefined : toTyped(before),
      isChanged: false,
      isFirst,
    }
    standing.set(before, row)
  }
  return row
}

/** All prices of the next version: new products first, then the others, each with its own prices in a row. */
export function toRows(entries: readonly BookEntry[], typed: TypedBands): BandRow[] {
  const known = entries.map((before, at) => toRow(before, before.productId !== entries[at - 1]?.productId, typed))
  const keys = new Set(known.map(({ key }) => key))
  const added = Object.entries(typed).flatMap(([key, now]): BandRow[] =>
    now && !keys.has(key) ? [{ key, product: now, now, isChanged: true, isFirst: false }] : [],
  )
  if (!added.length) return known
  const groups = groupBy(known, ({ product }) => product.productId)
  const fresh: BandRow[][] = []
  for (const [product, own] of groupBy(added, each => each.product.productId)) {
    const group = groups.get(product)
    if (group) group.push(...own)
    else fresh.unshift(own.map((row, at) => ({ ...row, isFirst: !at })))
  }
  return [...fresh, ...groups.values()].flat()
}

export const isPercent = (text: Decimal) => percentToBps(text) !== undefined
export const hasWrongPercent = ({ now }: BandRow) => !!now && !(isPercent(now.discount) && isPercent(now.tax))

const isWhole = ({ minQuantity, maxQuantity, unitPrice, discount, tax }: TypedBand) =>
  [minQuantity, unitPrice].every(isAmount) && maxQuantity !== WRONG && isPercent(discount) && isPercent(tax)

/** Something is missing, and nothing can be published without it. */
export const isBegun = ({ now, isChanged }: BandRow) => isChanged && !!now && !isWhole(now)

/** As they are published. */
export const toEntries = (rows: readonly BandRow[]): PriceEntry[] =>
  rows.flatMap(({ now }) => {
    if (!now || !isWhole(now)) return []
    const { productId, unit, minQuantity, maxQuantity, unitPrice, discount, tax } = now
    return {
      productId,
      unit,
      minQuantity,
      unitPrice,
      maxQuantity: maxQuantity || null,
      discountBps: percentToBps(discount)!,
      taxBps: percentToBps(tax)!,
    }
  })

/** What is the same as in the last version has not changed. */
function keep(typed: TypedBands, { key, before }: BandRow, now: TypedBand | null): TypedBands {
  const { [key]: _gone, ...rest } = typed
  const isGone = before ? !!now && isSame(now, toTyped(before)) : !now
  return isGone ? rest : { ...typed, [key]: now }
}

/** The price that holds for less than this one. */
function findBelow(rows: readonly BandRow[], { key, now, product }: BandRow) {
  const others = rows.filter(each => each.now && each.key !== key && each.product.productId === product.productId)
  const min = now?.minQuantity
  const isAlone = !!min && !others.some(each => each.now!.minQuantity === min)
  return (isAlone && others.find(each => each.now!.maxQuantity === min)) || others.find(each => !each.now!.maxQuantity)
}

const toNumber = (text: Decimal) => (isAmount(text) ? text : '0')

/** Somebody types into a price. Where one begins, the one below it ends: people say each quantity once. */
export function changeBand(typed: TypedBands, rows: readonly BandRow[], key: string, patch: Partial<TypedBand>) {
  const row = rows.find(each => each.key === key)
  if (!row?.now) return typed
  const next = keep(typed, row, { ...row.now, ...patch })
  const { minQuantity } = patch
  if (minQuantity === undefined || minQuantity === WRONG) return next
  const below = findBelow(rows, row)
  if (!below?.now || (minQuantity && compareDecimals(toNumber(below.now.minQuantity), minQuantity) >= 0)) return next
  return keep(next, below, { ...below.now, maxQuantity: minQuantity })
}

/** One more price of a product, for larger quantities. */
export function addBand(typed: TypedBands, rows: readonly BandRow[], productId: string) {
  const own = rows.flatMap(({ now }) => (now?.productId === productId ? now : []))
  const last = own.find(({ maxQuantity }) => !maxQuantity) ?? own.at(-1)!
  const key = newClientRequestId('band')
  return { key, typed: { ...typed, [key]: { ...last, minQuantity: last.maxQuantity, maxQuantity: '', unitPrice: '' } } }
}

/** Most products of a price book bear the same tax. */
export function addProduct(
  typed: TypedBands,
  rows: readonly BandRow[],
  { id, name, code, unit }: Pick<RecordOf<'CrmProduct'>, 'id' | 'name' | 'code' | 'unit'>,
) {
  const key = newClientRequestId('band')
  const tax = rows.find(({ now }) => now)?.now?.tax ?? '0'
  const band: TypedBand = {
    productId: id,
    productName: name,
    productCode: code,
    unit,
    minQuantity: '0',
    maxQuantity: '',
    unitPrice: '',
    discount: '0',
    tax,
  }
  return { key, typed: { ...typed, [key]: band } }
}

/** A price ends. What it held for goes to the one below it. */
export function removeBand(typed: TypedBands, rows: readonly BandRow[], key: string) {
  const row = rows.find(each => each.key === key)
  if (!row?.now) return typed
  const next = keep(typed, row, null)
  const below = findBelow(rows, row)
  const isNext = !!below?.now?.maxQuantity && below.now.maxQuantity === row.now.minQuantity
  return isNext ? keep(next, below, { ...below.now!, maxQuantity: row.now.maxQuantity }) : next
}

/** Takes back what somebody has done to a price of the last version. */
export function restoreBand(typed: TypedBands, key: string): TypedBands {
  const { [key]: _gone, ...rest } = typed
  return rest
}
