import { compareDecimals, type Decimal, isDecimal, multiplyDecimals, trimDecimal } from '#common/core/decimals.ts'
import type { Records } from '#common/core/records.ts'
import { nameKey } from '#common/crm/imports/records.ts'

type Counted = Pick<Records['CrmProduct'], 'quantityDecimals' | 'unitConversions'>

/** With so many places a quantity can be given, if nobody says otherwise. */
export const USUAL_QUANTITY_DECIMALS = 4

/** Whether a quantity has no more places than its product allows. */
export const isQuantityOf = ({ quantityDecimals = USUAL_QUANTITY_DECIMALS }: Counted, quantity: Decimal) =>
  (trimDecimal(quantity).split('.')[1]?.length ?? 0) <= quantityDecimals

/** Whether a price for one of these holds for one of those too: "Piece" is only another spelling of "piece". */
export const isSameProductUnit = (one: string, other: string) => nameKey(one) === nameKey(other)

/** Whether a unit can be so many of another one. */
export const isFactor = (text: Decimal) => isDecimal(text) && compareDecimals(text, '0') > 0

/** So many of another unit, such as boxes, in the unit of the product. Nothing if it does not know that unit. */
export function toBaseUnit({ unitConversions }: Counted, quantity: Decimal, unit: string) {
  const factor = unitConversions?.find(each => each.unit === unit)?.factor
  return factor && trimDecimal(multiplyDecimals(quantity, factor))
}
