import type { RecordFilters, RecordSort } from '#common/crm/records/list/recordFilters.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

/** Rows, cards below each other, or a column for each stage: that only deals have. */
export const RECORD_LAYOUTS = ['LIST', 'CARDS', 'BOARD'] as const
export type RecordLayout = (typeof RECORD_LAYOUTS)[number]

export interface RecordPresentation {
  /** What stands beside titles, by the `column` of each field. */
  columns: string[]
  sort: RecordSort
  /** All in one row, instead of below a heading for each stage or status. */
  isFlat?: boolean
}

declare module '#common/core/records.ts' {
  interface Records {
    /** How somebody wants to see records again. It holds no records: whoever applies it sees those that they may read. */
    CrmSavedView: {
      kind: CrmRecordKind
      name: string
      /** WORKSPACE: for all who use the CRM. */
      visibility: 'PERSONAL' | 'WORKSPACE'
      layout: RecordLayout
      filters: RecordFilters
      presentation: RecordPresentation
    }
    /** What came of records that somebody has handed on together. */
    CrmBatch: {
      owner_email: string
      team_id: string | null
      results: { record_id: string; committed: boolean; code?: string }[]
    }
  }
}
