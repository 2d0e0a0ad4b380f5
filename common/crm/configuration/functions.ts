import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Configured, SavedDefinition } from '#common/crm/configuration/definitions.ts'
import type { SalesStage } from '#common/crm/configuration/records.ts'

/** A stage with a new key is a new one. */
export type StageDraft = Omit<SalesStage, 'id'>

export interface TypedPipeline {
  stages: StageDraft[]
  /** From which stage that is left out the deals go to which other, by their keys. Whether they are won or lost stays. */
  moves?: Record<string, string>
}

export const configurePipeline = change<(input: Configured & TypedPipeline) => RecordOf<'CrmPipeline'>>()
export const configureQueue = change<(input: SavedDefinition<'CrmQueue'>) => RecordOf<'CrmQueue'>>()
