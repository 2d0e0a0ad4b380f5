import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import type { QuotationDocument } from '#common/crm/commercial/records.ts'
import type { PortalPlace } from '#common/crm/portal/functions.ts'
import type { InviteHours } from '#common/crm/portal/lifetimes.ts'

/** What somebody can send of a quotation, and to whom. */
export interface QuoteLinkChoices {
  /** Customers can accept the current version. Not once its last day is over, or something else was accepted in its place. */
  isOffered: boolean
  /** Those of the current version that were stored since it was issued, the newest first. */
  pdfs: { id: string; version: number; language: Language; template_name: string; created_date: string }[]
  /** The accounts that have joined for its customer. */
  audiences: { id: string; label: string; email?: string }[]
}
export const quoteLinkChoices = read<(input: { record_id: string }) => QuoteLinkChoices>({ staleIfError: false })

export interface NewQuoteLink {
  record_id: string
  pdf_id: string
  principal_id: string
  party_name: string
  file_name: string
}

/** A version as the customer reads it. */
export interface QuoteReview {
  version: number
  document: QuotationDocument
  party_name: string
  file_name: string
  sha256: string
  /** Stands for all of this: whoever confirms it says with this what they have seen. */
  review: string
}
export const reviewQuoteLink = read<(input: NewQuoteLink) => QuoteReview>({ staleIfError: false })
export const createQuoteLink = change<
  (input: NewQuoteLink & { hours: InviteHours; review: string }) => { id: string; token?: string }
>({ cooldownMs: 0 })
export const revokeQuoteLink = change<(input: { link_id: string }) => RecordOf<'PortalQuoteLink'>>()

/** A version as it was offered to the customer who reads it. */
export interface PortalQuote extends QuoteReview {
  /** Of its `PortalQuoteLink`. */
  id: string
  accepted_at?: string | null
  /** What they have accepted in its place since. */
  replaced?: { name: string; accepted_at: string }
}
type Held = PortalPlace & { token: string }
/** What the link of a quotation offers to the customer who holds it. */
export const reviewPortalQuote = read<(input: Held) => PortalQuote>({ isAccountWide: true, staleIfError: false })
/** What a customer has accepted, the newest first. */
export const listAcceptedQuotes = read<(input: PortalPlace) => PortalQuote[]>({
  isAccountWide: true,
  staleIfError: false,
})
export const acceptPortalQuote = change<(input: Held & { party_name: string; review: string }) => { version: number }>({
  cooldownMs: 0,
})
