import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SalesStage } from '#common/crm/configuration/records.ts'

export interface Configured {
  /** The one that is changed, and as it was when somebody opened it. */
  id?: string
  revision?: string
  name: string
  /** A short code. Without one it is made of the name. */
  key?: string
  archived?: boolean
}

/** A stage with a new key is a new one. */
export type StageDraft = Omit<SalesStage, 'id'>

/** `moves`: from which stage that is left out the deals go to which other, by their keys. Whether they are won or lost stays. */
export const configurePipeline =
  change<(input: Configured & { stages: StageDraft[]; moves?: Record<string, string> }) => RecordOf<'CrmPipeline'>>()
/** Goals that are missing stay as they are. */
export const configureQueue =
  change<(input: Configured & Pick<RecordOf<'CrmQueue'>, 'timezone' | 'service_goals'>) => RecordOf<'CrmQueue'>>()
