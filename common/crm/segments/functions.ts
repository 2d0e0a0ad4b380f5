import { change, read } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type { Page } from '#common/core/search.ts'

/** Some of the customers of a segment, by name. `counts` says with the first of them how many persons and companies there are. */
export interface SegmentAudiencePage extends Page<RecordOf<'CrmCustomer'>> {
  /** False if there are too many customers to look at all of them: nobody then knows how many belong to it. */
  complete: boolean
}

/** Works out who belongs to a segment, as far as the person may read these customers and their records. */
export const readSegmentAudience = read<(input: { segment_id: string; after?: string | null }) => SegmentAudiencePage>()

export type SavedSegment = { segment_id?: string; revision?: string } & Records['CrmSegment']

export const saveSegment = change<(input: SavedSegment) => RecordOf<'CrmSegment'>>()
export const deleteSegment = change<(input: { segment_id: string; revision?: string }) => { segment_id: string }>()
