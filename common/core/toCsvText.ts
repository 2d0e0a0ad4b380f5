/** A cell that begins so is a formula to spreadsheet programs, which would do what it says. */
const formula = /^\s*[=+\-@]/

function toCell(value: unknown) {
  const text = value === null || value === undefined ? '' : String(value as string)
  return `"${(formula.test(text) ? `'${text}` : text).replaceAll('"', '""')}"`
}

/** Rows of cells as a table that spreadsheet programs open. As a file it begins with `BYTE_ORDER_MARK`. */
export function toCsvText(rows: readonly (readonly unknown[])[]) {
  if (!rows.every(Array.isArray)) throw new Error('Each CSV row must be an array of cells.')
  return rows.map(row => row.map(toCell).join(',')).join('\r\n')
}

/** Without it they take Persian letters for others. */
export const BYTE_ORDER_MARK = '\uFEFF'

/** The text of a cell before `toCsvText` kept it from being a formula. */
export const withoutFormulaGuard = (cell: string) =>
  cell.startsWith("'") && formula.test(cell.slice(1)) ? cell.slice(1) : cell
