import type { SourceChartGroup, SourceChartRequest } from '#common/dashboards/sources/functions.ts'
import type { Reading } from '#server/core/feature.ts'

interface ChartSource {
  source: string
  /** What it counts, and by what it can group each. */
  measures: Readonly<Record<string, readonly string[]>>
  count: (asked: SourceChartRequest, c: Reading) => Promise<SourceChartGroup[]>
}

export const chartSources = new Map<string, ChartSource>()

/** Lets people make charts of a feature's records. It says so in a file `offerCharts.ts`, which is found by its name. */
export const offerChart = (offered: ChartSource) => void chartSources.set(offered.source, offered)
