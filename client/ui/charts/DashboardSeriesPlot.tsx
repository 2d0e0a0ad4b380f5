import '#client/ui/charts/charts.css'
import { Area, Bar, CartesianGrid, ComposedChart, LabelList, Line, Tooltip, XAxis, YAxis } from 'recharts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CHART_AXIS_TICK } from '#client/ui/charts/axis.ts'
import { ChartDataTable } from '#client/ui/charts/ChartDataTable.tsx'
import { type ChartRow, type ChartSeries, type DisplayValue, valueOf } from '#client/ui/charts/chartSeries.ts'
import { ChartSeriesKey } from '#client/ui/charts/ChartSeriesKey.tsx'
import { chartValueFormatter, truncateChartLabel } from '#client/ui/charts/chartText.ts'
import { ChartTooltip } from '#client/ui/charts/ChartTooltip.tsx'
import { ReportBarShape } from '#client/ui/charts/ReportBarShape.tsx'
import { ReportDotTarget } from '#client/ui/charts/ReportDotTarget.tsx'
import { usePlotWidth } from '#client/ui/charts/usePlotWidth.ts'

interface DashboardSeriesPlotProps<Row extends ChartRow> {
  kind: 'column' | 'line' | 'area'
  /** What the rows are, such as days. */
  group: string
  /** From the left, in every language: the oldest first. */
  rows: readonly Row[]
  series: readonly (ChartSeries<Row> & {
    /** Not what was, but what should have been. */
    isPlan?: boolean
  })[]
  /** The values are percentages. */
  percentage?: boolean
  display?: DisplayValue<Row>
}

const HEIGHT = 232

/** Numbers side by side: as columns, or as lines where one follows from another. The table below has them all. */
export function DashboardSeriesPlot<Row extends ChartRow>(props: DashboardSeriesPlotProps<Row>) {
  const { kind, group, rows, series, percentage = false, display } = props
  const { language } = useLanguage()
  const { plot, width } = usePlotWidth()
  const format = chartValueFormatter(language, percentage)
  const show: DisplayValue<Row> = (row, key) => display?.(row, key) ?? format(valueOf(row, key))
  const band = Math.max(1, (width - 56) / rows.length)
  const isColumns = kind === 'column'
  const isTight = isColumns && band < 48

  const dotOf = ({ key, name, color, onSelect, isPlan }: (typeof series)[number]) =>
    onSelect
      ? ({ cx, cy, payload }: { cx?: number; cy?: number; payload?: unknown }) => {
          const row = payload as Row
          return (
            <ReportDotTarget
              key={row.name}
              cx={cx}
              cy={cy}
              fill={color}
              label={[row.name, name, show(row, key)].join(' · ')}
              onSelect={valueOf(row, key) ? () => onSelect(row) : undefined}
            />
          )
        }
      : !isPlan && { r: 2, fill: color } // on the first day there is no line yet

  return (
    <div className="rd-chart">
      <ChartSeriesKey series={series} />
      <div ref={plot} dir="ltr">
        <ComposedChart
          data={rows}
          width={width}
          height={HEIGHT}
          margin={{ top: 20, right: 12, bottom: 0, left: 0 }}
          maxBarSize={44}
          accessibilityLayer={false}
        >
          <CartesianGrid vertical={false} stroke="var(--chart-grid)" strokeDasharray="3 4" />
          <XAxis
            dataKey="name"
            interval={isColumns && !isTight ? 0 : 'equidistantPreserveStart'}
            minTickGap={18}
            tickMargin={9}
            tickFormatter={(name: string) => (isColumns ? truncateChartLabel(name, Math.max(band - 6, 40)) : name)}
            tick={CHART_AXIS_TICK}
            axisLine={false}
            tickLine={false}
            padding={isColumns ? undefined : { left: 12, right: 12 }}
          />
          <YAxis
            width="auto"
            domain={percentage ? [0, 100] : [0, 'auto']}
            tickCount={5}
            allowDecimals={false}
            tickFormatter={format}
            tick={CHART_AXIS_TICK}
            axisLine={false}
            tickLine={false}
          />
          <Tooltip
            cursor={isColumns ? { fill: 'var(--chart-cursor)', stroke: 'none' } : { stroke: 'var(--rd-border)' }}
            content={point => <ChartTooltip {...point} display={show} />}
            isAnimationActive={false}
          />
          {series.map(one => {
            const { key, name, color, stack, useRowColors, onSelect, isPlan } = one
            if (isColumns)
              return (
                <Bar
                  key={key}
                  dataKey={key as string}
                  name={name}
                  fill={color}
                  stackId={stack}
                  isAnimationActive={false}
                  shape={bar => (
                    <ReportBarShape
                      {...bar}
                      payload={bar.payload as Row}
                      fill={(useRowColors && (bar.payload as Row).color) || color}
                      stacked={!!stack}
                      selectBucket={onSelect}
                      bucketLabel={row => [row.name, name, show(row, key)].join(' · ')}
                    />
                  )}
                >
                  {series.length === 1 && band >= 36 && (
                    <LabelList
                      position="top"
                      offset={6}
                      fill="var(--rd-text)"
                      fontSize={CHART_AXIS_TICK.fontSize}
                      fontWeight={600}
                      valueAccessor={bar => format(valueOf(bar.payload as Row, key))}
                    />
                  )}
                </Bar>
              )
            const line = {
              dataKey: key as string,
              name,
              stroke: color,
              strokeWidth: 2,
              isAnimationActive: false,
              activeDot: !onSelect && { r: 3.5 },
              dot: dotOf(one),
            }
            if (kind === 'area') return <Area key={key} {...line} type="linear" fill={color} fillOpacity={0.1} />
            return <Line key={key} {...line} strokeDasharray={isPlan ? '5 5' : undefined} />
          })}
        </ComposedChart>
      </div>
      <ChartDataTable rows={rows} series={series} group={group} display={display} />
    </div>
  )
}
