import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { DuplicateReview } from '#common/crm/customers/records.ts'
import type { SearchResult } from '#common/search/results.ts'

/** Proposes another name, phone number or email address for a customer. What is empty stays as it is. */
export const proposeEnrichment =
  change<
    (input: {
      customer_id: string
      name: string
      phone: string
      email: string
      source_evidence: string
    }) => RecordOf<'CrmEnrichment'>
  >()

export type EnrichmentAction = 'ACCEPT' | 'REJECT' | 'UNDO'

/**
 * Applies a proposal to the customer, rejects it, or takes back what it has changed. Whoever gets a number or an address of another customer
 * is asked first, as by `saveCustomer`.
 */
export const decideEnrichment =
  change<
    (input: {
      enrichment_id: string
      revision?: string
      action: EnrichmentAction
      evidence: string
      duplicate_review?: DuplicateReview
    }) => RecordOf<'CrmEnrichment'>
  >()

/** Who else could be meant. */
export interface PossibleMatches {
  items: { id: string; name: string }[]
  moreCandidates: boolean
}

/** Customers with this name, or with this phone number or address. */
export const findMatches =
  read<(input: { customer_id?: string; name: string; destination: string }) => PossibleMatches>()

export type DataQualityIssue = 'MISSING_REQUIRED_PROPERTY' | 'MISSING_CONTACT' | 'DUPLICATE_CONTACT'

/** Customers of whom something is missing or in doubt, the newest first. */
export const listDataQuality = read<
  (input: { after?: string }) => {
    items: { id: string; name: string; issues: DataQualityIssue[] }[]
    next: string | null
  }
>()

/** The tasks and meetings that come next for a customer, in this order, as far as the caller sees them and their deals and tickets. */
export const listNextWork = read<(input: { customer_id: string }) => SearchResult[]>()
