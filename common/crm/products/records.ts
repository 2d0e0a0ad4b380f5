import type { Decimal } from '#common/core/decimals.ts'

export const PRODUCT_KINDS = ['GOODS', 'SERVICE'] as const
export type ProductKind = (typeof PRODUCT_KINDS)[number]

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
      /** Missing as long as nobody has said which it is. */
      kind?: ProductKind | null
      saleEnabled: boolean
      purchaseEnabled: boolean
      brand?: string
      origin?: string
    }
  }
}
