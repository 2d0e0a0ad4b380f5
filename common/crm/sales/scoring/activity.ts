declare module '#common/crm/records/timeline.ts' {
  interface CrmActivities {
    /** Somebody has worked out what a lead is worth. The score is missing for whoever may not see all that the rule asks for. */
    LEAD_EVALUATED: { rule: string; labelFa?: string; score?: number }
  }
}
export {}
