import '#client/ui/charts/charts.css'

interface ChartSeriesKeyProps {
  series: readonly { key: string; name: string; color: string }[]
}

/** Which colour says what, where a chart shows more than one thing. */
export function ChartSeriesKey({ series }: ChartSeriesKeyProps) {
  if (series.length < 2) return
  return (
    <ul className="rd-chart-key">
      {series.map(({ key, name, color }) => (
        <li key={key}>
          <i style={{ background: color }} />
          {name}
        </li>
      ))}
    </ul>
  )
}
