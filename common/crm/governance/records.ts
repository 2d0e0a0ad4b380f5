import type { RecordOf } from '#common/core/records.ts'
import type { SavedDefinition } from '#common/crm/configuration/definitions.ts'
import type {} from '#common/crm/properties/records.ts'
import type {} from '#common/crm/sales/scoring/records.ts'
import type { SavedSegment } from '#common/crm/segments/functions.ts'

/** What each sort of change saves: the same as the editor of its own. */
export interface DraftedFamilies {
  PROPERTY: SavedDefinition<'CrmProperty'>
  SCORING: SavedDefinition<'CrmScoringRule'>
  SEGMENT: SavedSegment
}
export const DRAFTED_FAMILIES = ['PROPERTY', 'SCORING', 'SEGMENT'] as const satisfies (keyof DraftedFamilies)[]
export type DraftedFamily = keyof DraftedFamilies

/** One of several changes that are prepared together. */
export type GrowthDraftEntry = {
  [Family in DraftedFamily]: {
    /** Tells it from the others of its draft. */
    key: string
    family: Family
    input: DraftedFamilies[Family]
  }
}[DraftedFamily]

/** More belong together hardly ever, and a simulation does all of them. */
export const MOST_DRAFT_ENTRIES = 16

declare module '#common/core/records.ts' {
  interface Records {
    /** Changes to what a workspace has configured for its CRM, which count once they are published. */
    CrmGrowthDraft: {
      name: string
      entries: GrowthDraftEntry[]
      /** The keys of those that are. */
      published: string[]
    }
  }
}
export type GrowthDraft = RecordOf<'CrmGrowthDraft'>
