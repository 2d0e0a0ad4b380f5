import '#client/ui/charts/SmallChart.css'
import type { CSSProperties } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { type ChartRow, type ChartSeries, type DisplayValue, valueOf } from '#client/ui/charts/chartSeries.ts'
import { chartValueFormatter } from '#client/ui/charts/chartText.ts'
import { useText } from '#client/ui/charts/copy.ts'

interface SmallChartProps<Row extends ChartRow> {
  form: 'ring' | 'bars' | 'columns'
  /** What it shows, for those who do not see it. */
  label: string
  rows: readonly Row[]
  series: readonly ChartSeries<Row>[]
  /** How many lines of 24 pixels there is room for. */
  lines: number
  percentage?: boolean
  display?: DisplayValue<Row>
  /** Leads to what all of a ring counts. */
  onTotal?: () => void
}

/** In percent of the ring's length. */
const GAP = 0.4

/** The same numbers as a large chart, where there is little room. It needs none of what draws those. */
export function SmallChart<Row extends ChartRow>(props: SmallChartProps<Row>) {
  const { form, label, rows, series, lines, percentage, display, onTotal } = props
  const t = useText()
  const { language } = useLanguage()
  const format = chartValueFormatter(language, percentage)
  const sumOf = (row: Row) => series.reduce((sum, { key }) => sum + (valueOf(row, key) ?? 0), 0)
  const show = (row: Row) => display?.(row, series[0]!.key) ?? format(sumOf(row))
  const first = series[0]!
  const colorOf = (row: Row, { color, useRowColors }: ChartSeries<Row>) => (useRowColors && row.color) || color
  const isStacked = series.length > 1

  if (form === 'columns') {
    const largest = Math.max(1, ...rows.flatMap(row => series.map(({ key }) => valueOf(row, key) ?? 0)))
    return (
      <ol className="small-columns" aria-label={label} dir="ltr">
        {rows.slice(-12).map(row => (
          <li key={row.name}>
            <span>
              {series.map(one => {
                const value = valueOf(row, one.key) ?? 0
                const text = [row.name, one.name, display?.(row, one.key) ?? format(value)].join(' · ')
                const look = { '--share': `${(value / largest) * 100}%`, '--bar': colorOf(row, one) } as CSSProperties
                return value && one.onSelect ? (
                  <button
                    key={one.key}
                    type="button"
                    aria-label={text}
                    data-tooltip={text}
                    style={look}
                    onClick={() => one.onSelect!(row)}
                  />
                ) : (
                  <i key={one.key} title={text} style={look} />
                )
              })}
            </span>
            <small>{row.name}</small>
          </li>
        ))}
      </ol>
    )
  }

  // The last line says so if there are more: nobody takes a part for the whole.
  const shown = rows.slice(0, rows.length > lines && lines > 1 ? lines - 1 : lines)
  const left = lines > 1 ? rows.length - shown.length : 0
  const largest = Math.max(1, ...rows.map(sumOf))
  const total = rows.reduce((sum, row) => sum + sumOf(row), 0)
  const list = (
    <ul className="small-lines" data-form={form}>
      {shown.map((row, at) => {
        const words = (
          <>
            {form === 'ring' && <i style={{ background: colorOf(row, first) }} />}
            <bdi>{row.name}</bdi>
            {form === 'bars' && (
              <span aria-hidden>
                {series.map(one => (
                  <i
                    key={one.key}
                    style={{
                      width: `${((valueOf(row, one.key) ?? 0) / (percentage ? 100 : largest)) * 100}%`,
                      background: colorOf(row, one),
                    }}
                  />
                ))}
              </span>
            )}
            <b>{show(row)}</b>
          </>
        )
        // Of a stack, the whole line leads to what its first part counts, and that would be less than it says.
        return (
          <li key={`${row.name} ${at}`}>
            {first.onSelect && !isStacked ? (
              <button type="button" onClick={() => first.onSelect!(row)}>
                {words}
              </button>
            ) : (
              <div>{words}</div>
            )}
          </li>
        )
      })}
      {left > 0 && <li className="small-more">{t('+{0} more', left)}</li>}
    </ul>
  )
  if (form === 'bars') return list

  const shares = rows.map(row => (sumOf(row) / Math.max(1, total)) * 100)
  return (
    <div className="small-ring" data-tall={lines > 8}>
      <span role={onTotal ? 'group' : 'img'} aria-label={`${label} · ${format(total)}`}>
        <svg viewBox="0 0 36 36" aria-hidden>
          {total === 0 && <circle cx="18" cy="18" r="15.5" stroke="var(--rd-border)" />}
          {rows.map((row, at) => {
            const share = shares[at]!
            const start = shares.slice(0, at).reduce((sum, each) => sum + each, 0)
            return (
              share > 0 && (
                <circle
                  key={`${row.name} ${at}`}
                  cx="18"
                  cy="18"
                  r="15.5"
                  pathLength="100"
                  stroke={colorOf(row, first)}
                  strokeDasharray={`${Math.max(share - (share < 100 ? GAP : 0), GAP)} 100`}
                  strokeDashoffset={-start}
                />
              )
            )
          })}
        </svg>
        {onTotal ? (
          <button type="button" onClick={onTotal}>
            {format(total)}
          </button>
        ) : (
          <b>{format(total)}</b>
        )}
      </span>
      {list}
    </div>
  )
}
