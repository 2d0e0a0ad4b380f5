/*
 * Lists the rows of a chart as a table inside a section that unfolds, with one column per series
 * after the name. Nothing of the table is rendered until somebody first opens it. Each cell then
 * gets its value and its text, and becomes a button where the series can be selected.
 */
import '#client/ui/charts/charts.css'
import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { type ChartRow, type ChartSeries, type DisplayValue, valueOf } from '#client/ui/charts/chartSeries.ts'
import { chartValueFormatter } from '#client/ui/charts/chartText.ts'
import { useText } from '#client/ui/charts/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'

interface ChartDataTableProps<Row extends ChartRow> {
  /**
   * Rows without an `id` are keyed by their position, so reordering them makes React reuse the
   * wrong row's elements.
   */
  rows: readonly (Row & { id?: string })[]
  series: readonly ChartSeries<Row>[]
  /** What the rows are. */
  group: string
  display?: DisplayValue<Row>
}

/** All that a chart shows, and what it cut off, in words. */
export function ChartDataTable<Row extends ChartRow>({ rows, series, group, display }: ChartDataTableProps<Row>) {
  const t = useText()
  const { language } = useLanguage()
  const format = chartValueFormatter(language)
  // This only ever turns true: folding the section again keeps the table in place.
  const [wasOpened, setWasOpened] = useState(false)
  return (
    <details className="rd-chart-data" onToggle={() => setWasOpened(true)}>
      <summary>{t('Chart data')}</summary>
      {wasOpened && (
        <Table mobileLayout={series.length > 1 ? 'stack' : 'table'}>
          <TableHeader>
            <TableRow>
              <TableHead>{group}</TableHead>
              {series.map(({ key, name }) => (
                <TableHead key={key}>{name}</TableHead>
              ))}
            </TableRow>
          </TableHeader>
          <TableBody>
            {rows.map((row, at) => (
              <TableRow key={row.id ?? at}>
                <TableCell>
                  <bdi>{row.name}</bdi>
                </TableCell>
                {series.map(({ key, onSelect }) => {
                  const value = valueOf(row, key)
                  // Null or undefined from `display` falls back to the formatted value, while an
                  // empty string stays as it is.
                  const text = display?.(row, key) ?? format(value)
                  // A value of 0 is falsy, so it stays plain text even where the series has
                  // `onSelect`.
                  return (
                    <TableCell key={key}>
                      {onSelect && value ? (
                        <Button variant="link" size="sm" onClick={() => onSelect(row)}>
                          {text}
                        </Button>
                      ) : (
                        text
                      )}
                    </TableCell>
                  )
                })}
              </TableRow>
            ))}
          </TableBody>
        </Table>
      )}
    </details>
  )
}
