import type { ReactNode } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/dashboards/work/copy.ts'
import type { DashboardRow } from '#client/dashboards/work/dashboardRows.ts'
import { ChartDataTable } from '#client/ui/charts/ChartDataTable.tsx'
import { type DisplayValue, valueOf } from '#client/ui/charts/chartSeries.ts'
import { chartValueFormatter } from '#client/ui/charts/chartText.ts'
import { DashboardSeriesPlot } from '#client/ui/charts/DashboardSeriesPlot.tsx'
import { ReportBars } from '#client/ui/charts/ReportBars.tsx'
import { ReportRing } from '#client/ui/charts/ReportRing.tsx'

export type DrawnRow = DashboardRow & { name: string; value: number | null }

/** The numbers of a chart, whoever draws them. */
export interface DrawnChart {
  form: 'ring' | 'bars' | 'column' | 'area'
  title: string
  rows: readonly DrawnRow[]
  series: readonly { key: string; name: string; color: string }[]
  percentage?: boolean
  display?: (row: DrawnRow) => string
  /** Leads to what a number counts. */
  onSelect: (row: DrawnRow, key: string) => void
  /** The same for all of a ring. */
  onTotal: () => void
}

/** How a chart is drawn where it stands: large, or in a small window. */
export type DrawChart = (chart: DrawnChart) => ReactNode

export const drawLarge: DrawChart = chart => <DashboardCharts {...chart} />

/** Draws the numbers of a dashboard in one of four forms. */
export function DashboardCharts(props: DrawnChart) {
  const { form, title, rows, percentage, display, onSelect, onTotal } = props
  const t = useText()
  const { language } = useLanguage()
  if (form === 'ring')
    return (
      <ReportRing
        label={title}
        rows={rows.map(({ name, value, color = 'var(--chart-plain)' }, at) => ({
          id: String(at),
          label: name,
          value: value ?? 0,
          color,
        }))}
        onSelect={at => onSelect(rows[Number(at)]!, 'value')}
        onTotal={onTotal}
      />
    )
  const format = chartValueFormatter(language, percentage)
  const isStacked = form === 'bars' && props.series.length > 1
  const series = props.series.map(one => ({
    ...one,
    key: one.key as keyof DrawnRow,
    stack: isStacked ? 'stack' : undefined,
    onSelect: (row: DrawnRow) => onSelect(row, one.key),
  }))
  const show: DisplayValue<DrawnRow> = (row, key) => display?.(row) ?? format(valueOf(row, key))
  if (form !== 'bars')
    return (
      <DashboardSeriesPlot
        kind={form}
        group={t('Group')}
        rows={rows}
        series={series}
        percentage={percentage}
        display={show}
      />
    )
  const totalOf = (row: DrawnRow) => format(series.reduce((sum, { key }) => sum + (valueOf(row, key) ?? 0), 0))
  return (
    <div>
      <ReportBars
        compact
        rows={rows}
        series={series}
        percentage={percentage}
        display={show}
        totalLabel={isStacked ? totalOf : undefined}
      />
      <ChartDataTable rows={rows} series={series} group={t('Group')} display={show} />
    </div>
  )
}
