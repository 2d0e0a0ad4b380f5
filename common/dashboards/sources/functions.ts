import { read } from '#common/core/functions.ts'

export interface SourceChartRequest {
  /** The application whose records it counts, such as "forms". */
  source: string
  measure: string
  group: string
  /** Where the person is: their months count. */
  timeZone: string
}

export interface SourceChartGroup {
  key: string
  /** Missing for what a language names, such as a month ("2026-03"). */
  name?: string
  count: number
}

/** What a chart of another application than tasks shows, as far as the caller may read what it counts. */
export const getSourceChart = read<(input: SourceChartRequest) => SourceChartGroup[]>({ persistMs: 7 * 86_400_000 })
