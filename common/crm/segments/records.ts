import type { ConditionGroup } from '#common/automations/model/rule.ts'
import type { RecordFilters } from '#common/crm/records/list/recordFilters.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

/** The customer has at least one record of this kind, as a list with these filters would show it. */
export interface SegmentRecordCondition {
  kind: CrmRecordKind
  filters: RecordFilters
}

/** Which customers belong to a segment: those of whom all this is true. Without any conditions that is everybody. */
export interface SegmentDefinition {
  /** What their own fields have to hold, by the names of these. */
  customers: ConditionGroup | null
  records: SegmentRecordCondition[]
}

/** So many conditions can a segment have, of both sorts together. */
export const MOST_SEGMENT_CONDITIONS = 100
/** So many customers are looked at, at most. */
export const MOST_EVALUATED = 50_000

declare module '#common/core/records.ts' {
  interface Records {
    /** A group of customers that is worked out each time, as far as whoever looks may read them and their records. */
    CrmSegment: {
      name: string
      /** WORKSPACE: for all who use the CRM. */
      visibility: 'PERSONAL' | 'WORKSPACE'
      definition: SegmentDefinition
    }
  }
}
