import BuiltChart from '#client/dashboards/charts/BuiltChart.tsx'
import { ChartCard } from '#client/dashboards/charts/ChartCard.tsx'
import { chartKinds, defaultChart } from '#client/dashboards/charts/chartKinds.ts'
import { useChartNames } from '#client/dashboards/charts/chartNames.ts'
import { type ChosenChart, idOfChart } from '#client/dashboards/charts/chartSelection.ts'
import LibraryChart from '#client/dashboards/charts/LibraryChart.tsx'
import { useText } from '#client/dashboards/work/copy.ts'
import { useFigures } from '#client/dashboards/work/FiguresContext.ts'

interface ChartBoardProps {
  charts: readonly ChosenChart[]
  onRemove: (id: string) => void
}

/** The work in charts: one that everybody has, and those that the person has chosen. */
export default function ChartBoard({ charts, onRemove }: ChartBoardProps) {
  const t = useText()
  const { isWide: seesAll } = useFigures()
  const { titleOf, aboutOf } = useChartNames()
  const first = defaultChart(seesAll)
  return (
    <div className="dash-charts">
      {[first, ...charts.filter(chart => chart !== first)].map(chart => {
        const id = idOfChart(chart)
        const remove = id === first ? undefined : () => onRemove(id)
        if (typeof chart !== 'string')
          return (
            <ChartCard key={id} title={titleOf(chart)} about={aboutOf(chart)} onRemove={remove}>
              <BuiltChart spec={chart} />
            </ChartCard>
          )
        const kind = chartKinds.find(each => each.id === id)
        // Whoever no longer sees everybody's work has these back with it.
        if (!kind || (kind.isWide && !seesAll)) return
        return (
          <ChartCard key={id} title={t(kind.title)} about={t(kind.about)} onRemove={remove}>
            <LibraryChart kind={kind} />
          </ChartCard>
        )
      })}
    </div>
  )
}
