import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Configured, SavedDefinition } from '#common/crm/configuration/definitions.ts'
import type { SalesStage } from '#common/crm/configuration/records.ts'
import type { StageRequirement } from '#common/crm/sales/playbooks/functions.ts'

/** A stage with a new key is a new one. */
export type StageDraft = Omit<SalesStage, 'id'>

export interface TypedPipeline {
  stages: StageDraft[]
  /** From which stage that is left out the deals go to which other, by their keys. Whether they are won or lost stays. */
  moves?: Record<string, string>
  /** Why these deals go there without what that stage asks for, by the same keys. */
  reasons?: Record<string, string>
}

/** Deals that lack something for the stage into which they would go: the server says so as `lacking`, and asks why. */
export interface LackingDeals {
  /** The key of the stage that is left out. */
  from: string
  count: number
  /** A reason lets them pass. Otherwise they have to be completed first. */
  canExcept: boolean
  /** How many lack each of these. */
  missing: (Pick<StageRequirement, 'code' | 'name' | 'role'> & { count: number })[]
}

export const configurePipeline = change<(input: Configured & TypedPipeline) => RecordOf<'CrmPipeline'>>()
export const configureQueue = change<(input: SavedDefinition<'CrmQueue'>) => RecordOf<'CrmQueue'>>()
