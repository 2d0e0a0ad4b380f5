import type { Decimal } from '#common/core/decimals.ts'

/** What a row of a file would do. */
const ROW_CLASSIFICATIONS = ['NEW', 'UPDATE', 'ALREADY_OBSERVED', 'DUPLICATE_IN_BATCH', 'CONFLICT'] as const
export type RowClassification = (typeof ROW_CLASSIFICATIONS)[number]

/** Why a row blocks all others. */
const BLOCKING_REASONS = ['MULTIPLE_SOURCE_VERSIONS', 'SOURCE_VERSION_REUSED', 'ORIGINAL_REVISION_CHANGED'] as const
export type BlockingReason = (typeof BLOCKING_REASONS)[number]

export interface ReviewedRow {
  /** Counted from 1. */
  line: number
  classification: RowClassification
  reason?: BlockingReason
}

/** A row as people look at it before it is stored. */
export interface ShownRow extends Pick<ReviewedRow, 'line' | 'reason'> {
  name: string
  label?: string | null
  status: string
  currency?: string | null
  amountUnit?: string | null
  outstanding?: Decimal | null
  /** What is known of it now, where that does not go with the row. */
  known?: Decimal | null
}

/** Rows that do the same. Of many only the first are shown. */
export interface RowGroup {
  classification: RowClassification
  count: number
  rows: ShownRow[]
}
