import { useLanguage } from '#client/core/text/useLanguage.ts'
import BuiltChart from '#client/dashboards/charts/BuiltChart.tsx'
import { ChartCard } from '#client/dashboards/charts/ChartCard.tsx'
import { chartKinds, defaultChart, planningKinds } from '#client/dashboards/charts/chartKinds.ts'
import { useChartNames } from '#client/dashboards/charts/chartNames.ts'
import { type ChosenChart, idOfChart } from '#client/dashboards/charts/chartSelection.ts'
import { drawLarge } from '#client/dashboards/charts/DashboardCharts.tsx'
import LibraryChart from '#client/dashboards/charts/LibraryChart.tsx'
import { PlannedChart } from '#client/dashboards/charts/PlannedChart.tsx'
import { useText } from '#client/dashboards/work/copy.ts'
import { useFigures } from '#client/dashboards/work/FiguresContext.ts'
import { planningLabelFor } from '#common/planning/planningLabels.ts'

interface ChartBoardProps {
  charts: readonly ChosenChart[]
  onRemove: (id: string) => void
}

/** The work in charts: one that everybody has, and those that the person has chosen. */
export default function ChartBoard({ charts, onRemove }: ChartBoardProps) {
  const t = useText()
  const { isWide: seesAll } = useFigures()
  const { titleOf, aboutOf } = useChartNames()
  const say = planningLabelFor(useLanguage().language)
  const first = defaultChart(seesAll)
  return (
    <div className="dash-charts">
      {[first, ...charts.filter(chart => chart !== first)].map(chart => {
        const id = idOfChart(chart)
        const remove = id === first ? undefined : () => onRemove(id)
        if (typeof chart !== 'string')
          return (
            <ChartCard key={id} chart={chart} title={titleOf(chart)} about={aboutOf(chart)} onRemove={remove}>
              <BuiltChart spec={chart} draw={drawLarge} />
            </ChartCard>
          )
        const planned = planningKinds.find(each => each.id === id)
        if (planned)
          return (
            <ChartCard key={id} chart={chart} title={say(planned.planning)} about={say('planning')} onRemove={remove}>
              <PlannedChart kind={planned} />
            </ChartCard>
          )
        const kind = chartKinds.find(each => each.id === id)
        // Whoever no longer sees everybody's work has these back with it.
        if (!kind || (kind.isWide && !seesAll)) return
        return (
          <ChartCard key={id} chart={chart} title={t(kind.title)} about={t(kind.about)} onRemove={remove}>
            <LibraryChart kind={kind} draw={drawLarge} />
          </ChartCard>
        )
      })}
    </div>
  )
}
