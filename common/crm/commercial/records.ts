import type { Day } from '#common/core/days.ts'
import type { Decimal } from '#common/core/decimals.ts'
import type { QuoteOutcome, QuoteRegistration } from '#common/crm/commercial/approval/records.ts'
import type { PriceSourceKind } from '#common/crm/commercial/pricing/priceSources.ts'
import type { Definition } from '#common/crm/configuration/definitions.ts'
import type { ProductKind } from '#common/crm/products/records.ts'

/** As many items as a quotation can have. */
export const MOST_QUOTE_LINES = 200
/** Nobody changes a price more often. */
export const MOST_QUOTE_VERSIONS = 500

/** As many charges, such as shipping. */
export const MOST_CHARGES = 50

/** From what a tax or levy is taken. */
export const TAX_BASES = ['DISCOUNTED_NET', 'ITEM_NET', 'GROSS', 'EXEMPT'] as const
export type QuotationTaxBasis = (typeof TAX_BASES)[number]

/** What a charge is: an amount, or a rate on the items before or after their own discounts. */
export const CHARGE_BASES = ['FIXED', 'LINE_GROSS', 'LINE_NET'] as const
export type ChargeBasis = (typeof CHARGE_BASES)[number]

/** How the tax, the levy and the discount of the whole document go with an item or a charge. A hundredth of a percent is 1. */
export interface QuotationDuties {
  taxBps?: number
  levyBps?: number
  /** Without one, it is what is left after all discounts. */
  taxBase?: QuotationTaxBasis
  levyBase?: QuotationTaxBasis
  /** Items take part in the discount of the document unless this is false, and charges only if it is true. */
  documentDiscountEligible?: boolean
}

/** What people type of an item. */
export interface TypedQuoteLine extends QuotationDuties {
  /** It stays the same in later versions. The server gives one to an item that has none. */
  id?: string
  name: string
  /** Such as "hour". */
  unit: string
  quantity: Decimal
  unitPrice: Decimal
  discountBps: number
  /** In place of the rate, for the whole item. */
  discountAmount?: Decimal | null
  taxBps: number
  description?: string
  itemKind?: ProductKind
  /** What it holds in the fields that the workspace has defined for quotations, by their names. */
  attributes?: { [name: string]: unknown }
}

/** What people type of a charge, such as shipping. */
export interface TypedCharge extends QuotationDuties {
  id?: string
  label: string
  basis: ChargeBasis
  /** Of a fixed one. */
  amount?: Decimal
  /** Of any other. */
  rateBps?: number
}

/** Off the whole, spread over all that takes part in it. A percentage is written as people read it: "12.5". */
export interface DocumentDiscount {
  kind: 'AMOUNT' | 'PERCENT'
  value: Decimal
}

/** What an item says in a field that the workspace has defined, in words. */
export interface PresentedAttribute {
  lineId: string
  /** The name of the field. */
  key: string
  label: string
  labelFa?: string
  value?: string | number | boolean | null
}

export const RECURRENCES = ['MONTHLY', 'QUARTERLY', 'ANNUAL'] as const
export const MOST_CYCLES = 36

/** The total is that of one cycle. Whoever accepts the quotation accepts them all. */
export interface QuotationRecurrence {
  frequency: (typeof RECURRENCES)[number]
  /** That of the first cycle. */
  startDate: Day
  cycles: number
}

/** What people type of a quotation. All sums follow from it. */
export interface TypedQuotation {
  /** Such as EUR. */
  currency: string
  terms: string
  /** The last day on which it holds. */
  validUntil: Day | null
  lines: TypedQuoteLine[]
  documentDiscount?: DocumentDiscount
  charges?: TypedCharge[]
  /** Rial that customers read as toman. */
  displayUnit?: 'TOMAN'
  /** The colleague whose name stands on it. Without one, that is whoever has written it. */
  seller_email?: string
  recurrence?: QuotationRecurrence
  /** The accepted quotation of the same customer that this one changes. */
  amendsQuoteId?: string
}

/** From where an item has its price: the catalogue, a price book, or somebody's head. */
export interface PricingSelection {
  sourceKind: PriceSourceKind
  /** Missing of an item that is no product. */
  productId?: string
  /** The price book that says so. What it says for a quantity and a day follows from that. */
  bookId?: string
  /** Why it is not the price that this customer has. */
  overrideReason?: string
}

/** The same with what the server found when the version was saved. */
export interface StoredPricing extends PricingSelection {
  /** What belonged to that price. What stands in the item beside it, somebody has typed. */
  listed?: { discountBps: number; taxBps: number }
  /** It was what this customer has. Only then a later version follows that. Older versions don't say so. */
  isUsual?: boolean
  /** The price that this customer has, where the item has another. */
  insteadOf?: Decimal
}

export interface QuotationLine extends TypedQuoteLine {
  id: string
  /** What the discount comes to. */
  lineDiscount: Decimal
  /** Its share of the discount of the whole document. */
  documentDiscount?: Decimal
  total: Decimal
}

export interface QuotationCharge extends Omit<TypedCharge, 'basis'> {
  id: string
  basis?: ChargeBasis
  documentDiscount?: Decimal
  total: Decimal
}

/** Row by row it leads to the total: from the items to what is left of them, then what comes on top. */
export interface QuotationBreakdown {
  gross: Decimal
  lineDiscount: Decimal
  /** The part that the items have of it. */
  documentDiscount: Decimal
  net: Decimal
  /** After their part of it. */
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
  /** By which rules: 3 are those of `calculateQuotation`. Of those before, 1 knew neither charges nor a discount of the whole. */
  calculationVersion: number
  title: string
  registration?: { number: string }
  issuer: QuotationParty
  customer: QuotationParty
  currency: string
  validUntil?: Day | null
  lines: QuotationLine[]
  documentDiscount?: DocumentDiscount
  charges?: QuotationCharge[]
  breakdown?: QuotationBreakdown
  total: Decimal
  terms: string
  seller_email?: string
  recurrence?: QuotationRecurrence
  amendsQuoteId?: string
  /**
   * What that is called, and which version the customer has accepted. This one `replaces` it as a whole. Older ones do not say so: what they
   * do not name stays agreed.
   */
  amends?: { name: string; version: number; replaces?: boolean }
  presentation?: {
    money?: PresentationMoney
    displayUnit?: 'TOMAN' | (string & {})
    seller?: string
    lineKinds: { lineId: string; kind: 'SERVICE' | (string & {}) }[]
    attributes: PresentedAttribute[]
  }
}

/** As many products as a bundle can have. */
export const MOST_BUNDLED = 30
export const MOST_BUNDLES = 100

declare module '#common/core/records.ts' {
  interface Records {
    /** Products that are often offered together, and so many of each. In a quotation it becomes its items. */
    CrmProductBundle: Definition & { components: { productId: string; quantity: Decimal }[] }
    /** What was offered at one time. `quote_version` of the quotation says which one holds. */
    CrmQuoteVersion: {
      record_id: string
      version: number
      snapshot: QuotationDocument
      /** One for each item, in their order. No customer reads them. Older versions have none. */
      pricingSelections?: StoredPricing[]
      /** When the customer could read it first: from then on it is a document of the business. */
      issued_at?: string
      registration?: QuoteRegistration
      outcome?: QuoteOutcome
    }
  }
}
