/** A category of a chart. What its series show stands in fields of its own. */
export interface ChartRow {
  name: string
  /** For series that take the colour of each row. */
  color?: string
}

export interface ChartSeries<Row extends ChartRow = ChartRow> {
  /** The field of the row that it shows. */
  key: keyof Row & string
  name: string
  color: string
  /** Series with the same name here stand on each other. */
  stack?: string
  useRowColors?: boolean
  /** Leads to what a value counts. */
  onSelect?: (row: Row) => void
}

/** What a chart says for a value, where that is more than its number. */
export type DisplayValue<Row extends ChartRow> = (row: Row, key: string) => string

export const valueOf = (row: ChartRow, key: string) =>
  (row as unknown as Record<string, number | null | undefined>)[key]
