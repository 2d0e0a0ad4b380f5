import type { SuccessIndicator, SuccessState } from '#common/crm/operations/success/successOf.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** How it stood with the customer of a won deal on a day on which that had changed. The same for all who read the deal. */
    CrmSuccessObservation: {
      record_id: string
      health: SuccessState
      indicators: SuccessIndicator[]
      /** When the agreement ended by then. */
      renews_at?: string | null
    }
  }
}
