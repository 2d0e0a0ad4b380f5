import '#client/ui/charts/charts.css'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { ChartRow, DisplayValue } from '#client/ui/charts/chartSeries.ts'
import { chartValueFormatter } from '#client/ui/charts/chartText.ts'
import { directionOf } from '#common/core/text/language.ts'

interface ChartTooltipProps<Row extends ChartRow> {
  active?: boolean
  /** What the library knows of the values under the pointer. */
  payload?: readonly { name?: unknown; value?: unknown; dataKey?: unknown; color?: string; payload?: unknown }[]
  label?: string | number
  display?: DisplayValue<Row>
}

export function ChartTooltip<Row extends ChartRow>({ active, payload, label, display }: ChartTooltipProps<Row>) {
  const { language } = useLanguage()
  const format = chartValueFormatter(language)
  if (!active || !payload?.length) return
  return (
    <div className="rd-chart-tooltip" dir={directionOf(language)}>
      {label !== undefined && <bdi>{label}</bdi>}
      {payload.map(({ name, value, dataKey, color, payload: row }) => (
        <div key={String(dataKey)}>
          <i style={{ background: color }} />
          {String(name)}
          <b>{display ? display(row as Row, String(dataKey)) : format(value as number | null)}</b>
        </div>
      ))}
    </div>
  )
}
