import type { Definition } from '#common/crm/configuration/definitions.ts'
import type { ServiceGoals } from '#common/crm/operations/serviceGoals.ts'
import type { DealCategory } from '#common/crm/records/recordLabels.ts'

/** Deals name the stage in which they stand by its id. */
export interface SalesStage {
  id: string
  /** Tells it from the others of its pipeline, and stays when it gets another name or place. */
  key: string
  name: string
  /** What becomes of a deal that gets here. */
  category: DealCategory
  /** How many of a hundred deals in it are won in the end. */
  probability: number
}

/** One that was taken away: what has happened to deals in it still names it, and nobody chooses it. */
export interface FormerStage extends Pick<SalesStage, 'id' | 'name' | 'category'> {
  /** The one that has got its deals. */
  successor_id?: string
}

declare module '#common/core/records.ts' {
  interface Records {
    /** Through its stages deals are moved, in this order. */
    CrmPipeline: Definition & { stages: SalesStage[]; former_stages?: FormerStage[] }
    /** A team that was deleted: so what has happened while it was there still names it. */
    CrmFormerTeam: { team_id: string; name: string }
    /** Where tickets wait for somebody. */
    CrmQueue: Definition & {
      timezone: string
      /** What new tickets are promised. */
      service_goals?: ServiceGoals
    }
  }
}
