import type { Decimal } from '#common/core/decimals.ts'
import { read } from '#common/core/functions.ts'
import type { DealCategory, RecordPriority, RecordStatus } from '#common/crm/records/recordLabels.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

/** All that somebody may read of sales and support, in numbers, without what is archived. */
export interface CrmSummary {
  counts: Record<CrmRecordKind, number>
  /** In the order of the stages, a stage with deals in several currencies several times. */
  pipeline: {
    stage_id: string
    name: string
    /** Where the stage is. */
    pipeline: string
    category: DealCategory
    count: number
    currency: string
    /** Missing for those who may not see amounts. */
    amount?: Decimal
  }[]
  tickets: { status: RecordStatus; priority?: RecordPriority; count: number }[]
  leads: { status: RecordStatus; count: number }[]
  /** An instant. */
  generatedAt: string
}

export const summarizeCrm = read<(input: object) => CrmSummary>()
