/** What a row of a file would do. */
export const ROW_CLASSIFICATIONS = ['NEW', 'UPDATE', 'ALREADY_OBSERVED', 'DUPLICATE_IN_BATCH', 'CONFLICT'] as const
export type RowClassification = (typeof ROW_CLASSIFICATIONS)[number]

/** Why a row blocks all others. */
export const BLOCKING_REASONS = [
  'MULTIPLE_SOURCE_VERSIONS',
  'SOURCE_VERSION_REUSED',
  'ORIGINAL_REVISION_CHANGED',
] as const
export type BlockingReason = (typeof BLOCKING_REASONS)[number]

export interface ReviewedRow {
  /** Counted from 1. */
  line: number
  classification: RowClassification
  reason?: BlockingReason
}
