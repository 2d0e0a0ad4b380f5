import '#client/ui/charts/charts.css'
import { CartesianGrid, Line, LineChart, Tooltip, XAxis, YAxis } from 'recharts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CHART_AXIS_TICK } from '#client/ui/charts/axis.ts'
import { ChartDataTable } from '#client/ui/charts/ChartDataTable.tsx'
import { type ChartRow, type ChartSeries, type DisplayValue, valueOf } from '#client/ui/charts/chartSeries.ts'
import { ChartSeriesKey } from '#client/ui/charts/ChartSeriesKey.tsx'
import { chartValueFormatter } from '#client/ui/charts/chartText.ts'
import { ChartTooltip } from '#client/ui/charts/ChartTooltip.tsx'
import { ReportDotTarget } from '#client/ui/charts/ReportDotTarget.tsx'
import { usePlotWidth } from '#client/ui/charts/usePlotWidth.ts'

interface ReportLinesProps<Row extends ChartRow> {
  /** What the rows are: days, weeks or months. */
  group: string
  /** The oldest first. */
  rows: readonly Row[]
  series: readonly (ChartSeries<Row> & {
    /** Not what was, but what should have been. */
    isPlan?: boolean
  })[]
  display?: DisplayValue<Row>
}

const HEIGHT = 232

/** How numbers went over time: from the left, in every language. The table below has them all. */
export function ReportLines<Row extends ChartRow>({ group, rows, series, display }: ReportLinesProps<Row>) {
  const { language } = useLanguage()
  const { plot, width } = usePlotWidth()
  const format = chartValueFormatter(language)
  const show: DisplayValue<Row> = (row, key) => display?.(row, key) ?? format(valueOf(row, key))
  return (
    <div className="rd-chart">
      <ChartSeriesKey series={series} />
      <div ref={plot} dir="ltr">
        <LineChart
          data={rows}
          width={width}
          height={HEIGHT}
          margin={{ top: 12, right: 20, bottom: 0, left: 0 }}
          accessibilityLayer={false}
        >
          <CartesianGrid vertical={false} stroke="var(--chart-grid)" strokeDasharray="3 4" />
          <XAxis
            dataKey="name"
            minTickGap={20}
            tickMargin={8}
            tick={CHART_AXIS_TICK}
            axisLine={false}
            tickLine={false}
            padding={{ left: 12, right: 12 }}
          />
          <YAxis
            width="auto"
            tickCount={5}
            allowDecimals={false}
            tickFormatter={format}
            tick={CHART_AXIS_TICK}
            axisLine={false}
            tickLine={false}
          />
          <Tooltip
            cursor={{ stroke: 'var(--rd-border)' }}
            content={point => <ChartTooltip {...point} display={show} />}
            isAnimationActive={false}
          />
          {series.map(({ key, name, color, onSelect, isPlan }) => (
            <Line
              key={key}
              dataKey={key}
              name={name}
              stroke={color}
              strokeWidth={2}
              strokeDasharray={isPlan ? '5 5' : undefined}
              activeDot={!onSelect && { r: 3.5 }}
              isAnimationActive={false}
              dot={
                onSelect
                  ? ({ cx, cy, payload }) => (
                      <ReportDotTarget
                        key={(payload as Row).name}
                        cx={cx}
                        cy={cy}
                        fill={color}
                        label={[(payload as Row).name, name, show(payload as Row, key)].join(' · ')}
                        onSelect={valueOf(payload as Row, key) ? () => onSelect(payload as Row) : undefined}
                      />
                    )
                  : !isPlan && { r: 2, fill: color } // on the first day there is no line yet
              }
            />
          ))}
        </LineChart>
      </div>
      <ChartDataTable rows={rows} series={series} group={group} display={display} />
    </div>
  )
}
