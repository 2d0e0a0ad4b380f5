import type { Day } from '#common/core/days.ts'
import type { Decimal } from '#common/core/decimals.ts'

/** As many items as a quotation can have. */
export const MOST_QUOTE_LINES = 200
/** Nobody changes a price more often. */
export const MOST_QUOTE_VERSIONS = 500

/** From what a tax or levy is taken. */
export type QuotationTaxBasis = 'DISCOUNTED_NET' | 'ITEM_NET' | 'GROSS' | 'EXEMPT'

/** What people type of an item. A hundredth of a percent is 1. */
export interface TypedQuoteLine {
  name: string
  /** Such as "hour". */
  unit: string
  quantity: Decimal
  unitPrice: Decimal
  discountBps: number
  taxBps: number
}

/** What people type of a quotation. All sums follow from it. */
export interface TypedQuotation {
  /** Such as EUR. */
  currency: string
  terms: string
  /** The last day on which it holds. */
  validUntil: Day | null
  lines: TypedQuoteLine[]
}

export interface QuotationLine extends TypedQuoteLine {
  id: string
  /** What the discount comes to. */
  lineDiscount: Decimal
  /** Present if the discount was given as an amount. */
  discountAmount?: Decimal | null
  levyBps?: number
  /** False keeps the discount of the whole document away from it. */
  documentDiscountEligible?: boolean
  /** Its share of that. */
  documentDiscount?: Decimal
  taxBase?: QuotationTaxBasis
  levyBase?: QuotationTaxBasis
  description?: string
  total: Decimal
}

/** Such as shipping. */
export interface QuotationCharge {
  id: string
  label: string
  /** A fixed amount, or a rate on the items before or after their discounts. */
  basis?: 'FIXED' | 'LINE_GROSS' | (string & {})
  rateBps?: number
  documentDiscountEligible?: boolean
  documentDiscount?: Decimal
  taxBase?: QuotationTaxBasis
  levyBase?: QuotationTaxBasis
  total: Decimal
}

export interface QuotationBreakdown {
  gross: Decimal
  lineDiscount: Decimal
  documentDiscount: Decimal
  net: Decimal
  charges: Decimal
  tax: Decimal
  levy: Decimal
}

/** The same amounts in another unit, such as toman for rial. */
export interface PresentationMoney {
  currency: string
  total: Decimal
  /** What takes the place of the stored amounts, by position. */
  lines: Partial<QuotationLine>[]
  charges?: Partial<QuotationCharge>[]
  breakdown: QuotationBreakdown
}

/** Who offers something, or to whom. */
export type QuotationParty = string | { name: string }
export const nameOfParty = (party: QuotationParty) => (typeof party === 'string' ? party : party.name)

/** One version of a quotation as the server has calculated it. It never changes. */
export interface QuotationDocument {
  /** By which rules: 1 are those of `calculateQuotation`. */
  calculationVersion: number
  title: string
  registration?: { number: string }
  issuer: QuotationParty
  customer: QuotationParty
  currency: string
  validUntil?: Day | null
  lines: QuotationLine[]
  charges?: QuotationCharge[]
  breakdown?: QuotationBreakdown
  total: Decimal
  terms: string
  presentation?: {
    money?: PresentationMoney
    displayUnit?: 'TOMAN' | (string & {})
    seller?: string
    lineKinds: { lineId: string; kind: 'SERVICE' | (string & {}) }[]
    attributes: {
      lineId: string
      key: string
      label: string
      labelFa?: string
      value?: string | number | boolean | null
    }[]
  }
}

declare module '#common/core/records.ts' {
  interface Records {
    /** What was offered at one time. `quote_version` of the quotation says which one holds. */
    CrmQuoteVersion: { record_id: string; version: number; snapshot: QuotationDocument }
  }
}
