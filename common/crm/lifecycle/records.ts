/** More than a hundred years. */
export const MOST_RETENTION_DAYS = 36_500

/** One entry of the journal of erasures. It names nobody, and is signed by the server together with the one before. */
export interface JournalEntry {
  sequence: number
  /** All profiles of a customer. */
  customer_ids: string[]
  /** An instant. */
  erased_at: string
  /** The `hash` of the entry before, or an empty text. */
  previousHash: string
  hash: string
}

declare module '#common/core/records.ts' {
  interface Records {
    /** One version of what the business has approved for keeping and erasing customers. The one with the highest `revision` counts. */
    CrmRetentionPolicy: {
      revision: number
      /** So long after the latest change to an identity, or its archive, it is kept. */
      retentionDays: number
      /** Whether customers can be erased at all. */
      enabled: boolean
      /** Where the business has written down who approved this, what stays, and where the journal is kept. */
      approvalReference: string
      protectedReference: string
      backupReference: string
    }
    /** Nobody erases this customer while it is active, or without one nobody at all. It stays when it is released. */
    CrmLegalHold: {
      /** Any profile: the hold is one for the whole customer. */
      customer_id: string | null
      active: boolean
      /** Who has approved that it was placed, or then that it was released. */
      approvalReference: string
    }
    CrmErasure: JournalEntry
  }
}
