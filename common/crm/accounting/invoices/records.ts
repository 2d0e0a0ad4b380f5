import type { Day } from '#common/core/days.ts'
import type { Decimal } from '#common/core/decimals.ts'
import type { Language } from '#common/core/text/language.ts'

/** What a draft of an invoice can name that only the accounting system knows. */
export type ProviderChoiceKind = 'PRODUCT' | 'TAX' | 'JOURNAL'
export interface ProviderChoice {
  id: number
  name: string
  /** Of a product. */
  unit?: string
  uomId?: number
  /** Of a tax, in percent. One that is included in prices can not be used with ours. */
  rate?: Decimal
  priceIncluded?: boolean
}

/** Waiting, on its way, without an answer, made, or not made. */
export const INVOICE_OPERATION_STATES = [
  'QUEUED',
  'SUBMITTING',
  'UNKNOWN',
  'CONFIRMED',
  'CANCELLED',
  'REJECTED',
  'NOT_SUBMITTED',
] as const
export type InvoiceOperationState = (typeof INVOICE_OPERATION_STATES)[number]

/** Of these nothing has come: what they were to invoice is free again. */
export const ENDED_STATES: readonly InvoiceOperationState[] = ['CANCELLED', 'REJECTED', 'NOT_SUBMITTED']

/** What somebody has chosen for an item of the quotation. What is only money, as the rise of a price, is no product. */
export interface ChosenProduct {
  productId: number | null
  productName: string
  uomId: number | null
  taxId: number | null
  taxName: string
  /** In percent. */
  taxRate?: Decimal | null
}

/** An item of a quotation, a part of one, or what makes up for earlier invoices of it. */
export interface InvoicedLine extends ChosenProduct {
  /** Of the item, or of the charge: see `readChange`. */
  line: string
  /** The version of another quotation in which that stands, if it is not in the one that is invoiced. */
  version_id?: string
  name: string
  quantity: Decimal
  /** After all discounts, without taxes. */
  amount: Decimal
}

/** As the accounting system gets it. */
export interface InvoiceDraft {
  operation_id: string
  /** The customer, by their id there. */
  partner: string
  journalId: number | null
  currency: string
  lines: (Omit<ChosenProduct, 'productName' | 'taxName' | 'taxRate'> & {
    name: string
    quantity: Decimal
    price: Decimal
  })[]
}

declare module '#common/core/records.ts' {
  interface Records {
    /** A draft of an invoice that somebody has us make in an accounting system, once. Only functions read it: they ask who may. */
    CrmInvoiceOperation: {
      /** The quotation. */
      record_id: string
      quoteVersionId: string
      connection_id: string
      binding_id: string
      /** The first day of what is invoiced, where the quotation repeats. */
      billingCycle?: Day | null
      journalId: number | null
      journalName: string
      currency: string
      lines: InvoicedLine[]
      total: Decimal
      /** In which it says what it adds by itself. */
      language?: Language
      state: InvoiceOperationState
      /** What the accounting system says against it. */
      code?: string | null
      /** When it was asked, an instant. */
      asked_at?: string | null
      /** The invoice there. */
      externalId?: string | null
    }
  }
}
