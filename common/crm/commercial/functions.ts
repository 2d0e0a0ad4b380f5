import type { Decimal } from '#common/core/decimals.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import type { PricingSelection, TypedQuotation } from '#common/crm/commercial/records.ts'
import type { SavedDefinition } from '#common/crm/configuration/definitions.ts'

export interface SavedQuoteVersion {
  /** Without it, this is a new quotation, which has a title, and a customer or a deal. */
  record_id?: string
  /** The version on which this one is based: it is refused if there is a newer one. */
  version?: number
  title?: string
  customer_id?: string
  /** For which it is made. It begins with the customer and the people of that. */
  deal_id?: string
  document: TypedQuotation
  /** One for each item, in their order. Without them, all prices are typed. */
  pricingSelections?: PricingSelection[]
}

/** Offers something new. What was offered before stays as it was. */
export const saveQuoteVersion = change<(input: SavedQuoteVersion) => RecordOf<'CrmQuoteVersion'>>({ cooldownMs: 0 })

/** A version as a page to print or to send. */
export const getQuoteOutput = read<
  (input: { record_id: string; version: number; language: Language }) => { html: string; filename: string }
>({ ttlMs: 60_000 })

/** For which customer the next version of a quotation is: that of its deal may have been corrected since the last one. */
export const readAddressee = read<(input: { record_id: string }) => { customer_id: string }>({ staleIfError: false })

export interface AcceptedTotal {
  amount: Decimal
  currency: string
}

/** What a customer agrees to now for a deal, by all quotations in its currency together. Nothing where that is no one sum. */
export const readAcceptedTotal = read<(input: { deal_id: string }) => AcceptedTotal | null>()

/** What the customer has accepted in place of a quotation, or of the one that it amends. */
export interface QuoteReplacement {
  accepted_at: string
  /** As far as the caller may read it. */
  record_id?: string
  title?: string
}
/** Nothing as long as the quotation holds, or can still be accepted. */
export const readReplacement = read<(input: { record_id: string }) => QuoteReplacement | null>()

export const saveBundle = change<(input: SavedDefinition<'CrmProductBundle'>) => RecordOf<'CrmProductBundle'>>()
