import type { AutomationCondition } from '#common/automations/model/rule.ts'
import type { VersionedDefinition, VersionOf } from '#common/crm/configuration/definitions.ts'

export const MOST_SCORING_CONDITIONS = 32

/** Gives points to a lead that meets it. Evaluations name it by its id. */
export interface ScoringCondition extends Pick<AutomationCondition, 'field' | 'op' | 'value'> {
  id: string
  points: number
}

/** What happens with a lead, and makes it worth more for a while. */
export const ENGAGEMENT_EVENTS = ['CREATED', 'CUSTOMER_REPLY'] as const
export type EngagementEvent = (typeof ENGAGEMENT_EVENTS)[number]

/** Half of the points are gone after so many days. */
export interface EngagementWeight {
  event: EngagementEvent
  points: number
  halfLifeDays: number
  /** What is older does not count. */
  windowDays: number
  /** The newest of them count. */
  maxEvents: number
}

/** The least and the most that each can be. */
export const ENGAGEMENT_RANGES = {
  points: [-1000, 1000],
  halfLifeDays: [1, 366],
  windowDays: [1, 366],
  maxEvents: [1, 100],
} as const

export interface ScoringRule {
  labelFa?: string
  conditions: ScoringCondition[]
  engagement: EngagementWeight[]
  /** Whoever answers for the customer in their territory is recommended as the owner. */
  routeFromTerritory: boolean
}

/** Who answers for the customer of a lead, and from which day to which. */
export interface OwnerRoute {
  owner_email: string
  team_id?: string | null
  territory_id: string
  startsOn?: string | null
  endsOn?: string | null
}

export interface ScoringResult {
  score: number
  /** What the conditions come to. */
  scalarScore: number
  explanation: { conditionId: string; matched: boolean; points: number }[]
  engagement?: {
    score: number
    explanation: (Pick<EngagementWeight, 'event' | 'halfLifeDays'> & { contributions: string[]; points: number })[]
  }
  route?: OwnerRoute
}

declare module '#common/crm/sales/evaluations/records.ts' {
  interface EvaluationResults {
    SCORING: ScoringResult
  }
}

declare module '#common/core/records.ts' {
  interface Records {
    /** Says how many points a lead gets for what. */
    CrmScoringRule: VersionedDefinition & {
      /** What was published last. */
      current: ScoringRule | null
    }
    CrmScoringRuleVersion: VersionOf<ScoringRule>
  }
}
