import type { ServiceCalendar } from '#common/crm/operations/serviceGoals.ts'

export const MOST_IN_TURN = 100

/** Who gets new leads, and how soon somebody answers them. */
export interface LeadDistribution {
  /** In this order, each in turn. */
  user_emails: string[]
  /** Null: no deadline. */
  responseMinutes: number | null
  serviceCalendar: ServiceCalendar
  /** Where the hours count if the workspace has not said it. */
  timezone: string
}

declare module '#common/core/records.ts' {
  interface Records {
    /** There is one at most. */
    CrmLeadDistribution: LeadDistribution
    /** Who got the last lead. */
    CrmLeadTurn: { last_email: string }
  }
}
