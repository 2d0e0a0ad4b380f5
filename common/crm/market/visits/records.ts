declare module '#common/core/records.ts' {
  interface Records {
    /** Somebody has been there for a lead, deal, ticket or quotation: what they have noted is a task. */
    CrmFieldVisit: {
      record_id: string
      task_id: string
      /** Whoever opens their journal once more finds there what is a task already. */
      entry_id: string
      /** Where it was, if they wanted to keep that. */
      location?: { latitude: number; longitude: number } | null
    }
  }
}
export {}
