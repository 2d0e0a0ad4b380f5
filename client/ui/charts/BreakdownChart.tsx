import { useId } from 'react'
import { ChartDataTable } from '#client/ui/charts/ChartDataTable.tsx'
import type { ChartRow, ChartSeries } from '#client/ui/charts/chartSeries.ts'
import { useText } from '#client/ui/charts/copy.ts'
import { ReportBars } from '#client/ui/charts/ReportBars.tsx'

interface BreakdownChartProps<Row extends ChartRow> {
  title: string
  /** The first column of the table: what the rows are. */
  group: string
  rows: readonly Row[]
  series: readonly Omit<ChartSeries<Row>, 'onSelect'>[]
  onSelect: (row: Row, key: string) => void
  /** What the numbers count, such as "%", if not things. */
  unit?: string
  /** How many rows are drawn. The table has them all. */
  limit?: number
}

/** Bars under a title. */
export function BreakdownChart<Row extends ChartRow>(props: BreakdownChartProps<Row>) {
  const { title, group, rows, onSelect, unit = '', limit = 8 } = props
  const t = useText()
  const id = useId()
  if (!rows.length) return
  const series = props.series.map(one => ({ ...one, onSelect: (row: Row) => onSelect(row, one.key) }))
  return (
    <section aria-labelledby={id} className="rd-breakdown">
      <h3 id={id}>
        {title} {unit && <small>{unit}</small>}
      </h3>
      <ReportBars rows={rows.slice(0, limit)} series={series} percentage={unit === '%'} decimals={!!unit} />
      {rows.length > limit && <p>{t('Showing the first {0} results. The table below includes all results.', limit)}</p>}
      <ChartDataTable rows={rows} series={series} group={group} />
    </section>
  )
}
