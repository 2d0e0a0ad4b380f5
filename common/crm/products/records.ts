import type { Decimal } from '#common/core/decimals.ts'

export const PRODUCT_KINDS = ['GOODS', 'SERVICE'] as const
export type ProductKind = (typeof PRODUCT_KINDS)[number]

/** Another unit in which a product is counted, such as a box. */
export interface UnitConversion {
  unit: string
  /** So many of the product's own unit are one of these. */
  factor: Decimal
}
export const MOST_UNIT_CONVERSIONS = 12

declare module '#common/core/records.ts' {
  interface Records {
    /** What a workspace sells or buys. */
    CrmProduct: {
      name: string
      archived: boolean
      /** No other product has it. Empty: it has none. */
      code: string
      description?: string
      /** Of one `unit`. */
      unitPrice: Decimal
      /** Such as EUR. */
      currency: string
      /** Such as "piece". */
      unit: string
      /** So many places a quantity of it can have. 0: it is not divided. */
      quantityDecimals?: number
      unitConversions?: UnitConversion[]
      /** Missing as long as nobody has said which it is. */
      kind?: ProductKind | null
      saleEnabled: boolean
      purchaseEnabled: boolean
      brand?: string
      origin?: string
    }
  }
}
