/** A number that was given out before the register began. */
export interface HistoricalReferenceRow {
  entity: string
  record_id: string
  series_id: string
  number: string
  counter: string
  issued_at: string
  /** Where the reference comes from. */
  provenance: string
}

export const MAX_HISTORICAL_ROWS = 25

export interface ImportReview {
  /** All rows can be imported. */
  valid: boolean
  errors: { row: number; message: string; translations?: readonly [persian: string, turkish: string] }[]
  rows: { number: string }[]
  /** Stands for what was reviewed, and is handed back with it. */
  review: string
}
