import BuiltChart from '#client/dashboards/charts/BuiltChart.tsx'
import { chartKinds } from '#client/dashboards/charts/chartKinds.ts'
import type { DrawChart } from '#client/dashboards/charts/DashboardCharts.tsx'
import LibraryChart from '#client/dashboards/charts/LibraryChart.tsx'
import { PinnedFigures } from '#client/dashboards/pins/PinnedFigures.tsx'
import { SourceChart } from '#client/dashboards/pins/SourceChart.tsx'
import { useText } from '#client/dashboards/work/copy.ts'
import { useFigures } from '#client/dashboards/work/FiguresContext.ts'
import { PlanningSummary } from '#client/planning/shared/PlanningSummary.tsx'
import { isCustomChartSpec } from '#common/dashboards/figures/dashboardTaskChart.ts'
import type { PinSource } from '#common/dashboards/simple/widgets.ts'
import { PLANNING_VIEWS } from '#common/planning/planningQuery.ts'

interface ChartOfPinProps extends Pick<PinSource, 'chart' | 'project'> {
  draw: DrawChart
  /** For how many lines there is room, where that is little. */
  rows?: number
}

/** A pinned chart with the numbers of today. */
export function ChartOfPin({ chart, project = '', draw, rows }: ChartOfPinProps) {
  const view = PLANNING_VIEWS.find(view => chart === `planning-${view}`)
  if (view) return <PlanningSummary query={{ view, ...(project && { location: `list:${project}` }) }} rows={rows} />
  if (typeof chart === 'object' && chart.source && chart.source !== 'tasks')
    return <SourceChart chart={chart} draw={draw} />
  return (
    <PinnedFigures project={project}>
      <Drawn chart={chart} draw={draw} />
    </PinnedFigures>
  )
}

function Drawn({ chart, draw }: Pick<ChartOfPinProps, 'chart' | 'draw'>) {
  const t = useText()
  const { isWide } = useFigures()
  if (isCustomChartSpec(chart)) return <BuiltChart spec={chart} draw={draw} />
  const kind = chartKinds.find(({ id }) => id === chart)
  // Whoever no longer sees everybody's work has these back with it.
  if (!kind || (kind.isWide && !isWide)) return <p className="widget-note">{t('There is no such chart for you.')}</p>
  return <LibraryChart kind={kind} draw={draw} />
}
