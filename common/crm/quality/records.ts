import type { CustomerContactPoint } from '#common/crm/customers/records.ts'

export const ENRICHMENT_STATES = ['PENDING', 'APPLIED', 'REJECTED', 'UNDONE'] as const
export type EnrichmentState = (typeof ENRICHMENT_STATES)[number]

/** What a proposal can change: the name, the first phone number and the first email address. */
export interface EnrichedFields {
  name?: string
  /** One of each kind at most. */
  contact_points: CustomerContactPoint[]
}

/** What a proposal has replaced. */
export interface FieldsBefore extends EnrichedFields {
  /** The proposed ones that the customer had already, after the first of their kind: each with its place in the list. */
  moved?: { at: number; contact: CustomerContactPoint }[]
}

declare module '#common/core/records.ts' {
  interface Records {
    /** A correction of a customer that somebody has proposed. Whoever edits the customer decides. */
    CrmEnrichment: {
      customer_id: string
      state: EnrichmentState
      /** Where it comes from, and why it may be used. */
      source_evidence: string
      /** What stood there when it was proposed, and then when it was applied. */
      before: FieldsBefore
      /** Only what is to be different. */
      proposed: EnrichedFields
      /** Why it was accepted, rejected or undone, and by whom. */
      decision_evidence?: string | null
      decided_by?: string | null
    }
  }
}
