import '#client/ui/charts/charts.css'
import { Bar, BarChart, CartesianGrid, LabelList, Tooltip, XAxis, YAxis } from 'recharts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CHART_AXIS_TICK } from '#client/ui/charts/axis.ts'
import { type ChartRow, type ChartSeries, type DisplayValue, valueOf } from '#client/ui/charts/chartSeries.ts'
import { ChartSeriesKey } from '#client/ui/charts/ChartSeriesKey.tsx'
import { chartValueFormatter, truncateChartLabel } from '#client/ui/charts/chartText.ts'
import { ChartTooltip } from '#client/ui/charts/ChartTooltip.tsx'
import { ReportBarShape } from '#client/ui/charts/ReportBarShape.tsx'
import { usePlotWidth } from '#client/ui/charts/usePlotWidth.ts'

interface ReportBarsProps<Row extends ChartRow> {
  rows: readonly Row[]
  series: readonly ChartSeries<Row>[]
  /** The values are percentages. */
  percentage?: boolean
  /** The axis may say halves. */
  decimals?: boolean
  display?: DisplayValue<Row>
  /** What stands behind a bar, or behind the end of a stack. */
  totalLabel?: DisplayValue<Row>
  compact?: boolean
}

const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(most, value))

/** Bars that run from the left, one line for each category: in every language, as numbers do. */
export function ReportBars<Row extends ChartRow>(props: ReportBarsProps<Row>) {
  const { rows, series, percentage = false, decimals = false, display, totalLabel, compact = false } = props
  const { language } = useLanguage()
  const { plot, width } = usePlotWidth()
  const format = chartValueFormatter(language, percentage)
  const stacked = !!series[0]?.stack
  const show: DisplayValue<Row> = (row, key) => display?.(row, key) ?? format(valueOf(row, key))
  const valueText: DisplayValue<Row> = (row, key) => totalLabel?.(row, key) ?? format(valueOf(row, key))

  const categoryWidth = clamp(Math.floor(width * 0.32), 58, 192)
  const single = compact ? 30 : 39
  const band = stacked || series.length === 1 ? single : 22 * series.length + 12
  const longest = Math.max(0, ...rows.flatMap(row => series.map(({ key }) => valueText(row, key).length)))
  const right = Math.min(width * 0.25, Math.max(30, 11 + 7 * longest))
  const isLabelled = (at: number) => !stacked || (!!totalLabel && at === series.length - 1)

  return (
    <div className="rd-chart">
      <ChartSeriesKey series={series} />
      <div ref={plot} dir="ltr">
        <BarChart
          layout="vertical"
          data={rows}
          width={width}
          height={Math.max(compact ? 164 : 176, rows.length * band + 40)}
          margin={{ top: 4, right, bottom: 0, left: 0 }}
          barGap={3}
          maxBarSize={compact ? 16 : 20}
          accessibilityLayer={false}
        >
          <CartesianGrid horizontal={false} stroke="var(--chart-grid)" strokeDasharray="3 4" />
          <XAxis
            type="number"
            domain={percentage ? [0, 100] : [0, 'auto']}
            tickCount={width < 380 ? 3 : 5}
            allowDecimals={decimals}
            tickFormatter={format}
            tick={CHART_AXIS_TICK}
            axisLine={false}
            tickLine={false}
          />
          <YAxis
            type="category"
            dataKey="name"
            width={categoryWidth}
            interval={0}
            tickMargin={9}
            tickFormatter={(name: string) => truncateChartLabel(name, categoryWidth - 14)}
            tick={CHART_AXIS_TICK}
            axisLine={false}
            tickLine={false}
          />
          <Tooltip
            cursor={{ fill: 'var(--chart-cursor)', stroke: 'none' }}
            content={point => <ChartTooltip {...point} display={show} />}
            isAnimationActive={false}
          />
          {series.map(({ key, name, color, stack, useRowColors, onSelect }, at) => (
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
                  stacked={stacked}
                  selectBucket={onSelect}
                  bucketLabel={row => [row.name, name, show(row, key)].join(' · ')}
                />
              )}
            >
              {isLabelled(at) && (
                <LabelList
                  position="right"
                  offset={7}
                  fill="var(--rd-text)"
                  fontSize={CHART_AXIS_TICK.fontSize}
                  fontWeight={600}
                  valueAccessor={bar => valueText(bar.payload as Row, key)}
                />
              )}
            </Bar>
          ))}
        </BarChart>
      </div>
    </div>
  )
}
