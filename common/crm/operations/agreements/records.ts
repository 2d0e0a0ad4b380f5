import type { VersionOf } from '#common/crm/configuration/definitions.ts'
import type { ServiceGoals } from '#common/crm/operations/serviceGoals.ts'

export const COVERAGE_STATES = ['ACTIVE', 'SUSPENDED', 'REVOKED'] as const
/** Whether the customer gets what was promised, whatever its dates say. */
export type CoverageState = (typeof COVERAGE_STATES)[number]

export const SERVICE_ACCOUNT_KINDS = ['SERVICE', 'EXTERNAL'] as const
/** "EXTERNAL": for an account at a provider of text messages that is the customer's own, and with which they are helped. */
export type ServiceAccountKind = (typeof SERVICE_ACCOUNT_KINDS)[number]

export const SERVICE_OPERATIONS = ['CREATE', 'PUBLISH', 'LIFECYCLE', 'ACCESS'] as const
/** What people do with a service account. */
export type ServiceOperation = (typeof SERVICE_OPERATIONS)[number]

/** From when until when a version of an agreement counts. */
export interface AgreementPeriod {
  version: number
  from: string
  until: string
  /** By whose clocks that is. What comes back from an old trash may not say it. */
  timezone?: string
}

/** How soon a customer is helped. Missing targets are not specified. */
export type AgreementGoals = Pick<ServiceGoals, 'serviceCalendar' | 'responseGoalMinutes' | 'resolutionGoalMinutes'>

/** What is promised to the customer of a service account for a time. */
export interface Agreement extends AgreementGoals {
  valid_from: string
  valid_until: string
  /** In this time zone its dates and hours are meant. */
  serviceTimezone: string
  terms: string
  /** Why it was agreed, or where that is written. */
  evidence: string
}

declare module '#common/core/records.ts' {
  interface Records {
    /** Something that a customer has of us, and for which they get help. For all but its own people it does not exist. */
    CrmServiceAccount: {
      name: string
      /** Missing for "SERVICE". */
      kind?: ServiceAccountKind
      /** By which the business knows it, such as "SRV-118". */
      reference: string
      customer_id: string
      product_id: string
      /** Shares it. Who else is let in stands beside them, as with deals. */
      owner_email: string
      team_id?: string | null
      reader_emails?: string[]
      editor_emails?: string[]
      coverage_state: CoverageState
      /** An instant. */
      archived_at?: string | null
      /** The number of the newest version, and when those count that may still do so. */
      version: number
      periods: AgreementPeriod[]
      /** The history keeps with each change why it was made. */
      last_change: { operation: ServiceOperation; evidence: string; at: string }
    }
    /** An agreement as it was published. It never changes. */
    CrmServiceAccountVersion: VersionOf<Agreement>
    /** Somebody has applied an agreement to a ticket. Only those hear of it who read both. */
    CrmServicePromise: {
      account_id: string
      record_id: string
      version: number
      responseGoalMinutes: number | null
      resolutionGoalMinutes: number | null
      evidence: string
    }
  }
}
