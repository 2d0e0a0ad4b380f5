import { decodeText } from '#common/core/text/decodeText.ts'
import type { Language } from '#common/core/text/language.ts'
import { withoutFormulaGuard } from '#common/core/toCsvText.ts'
import { type CellKind, openWorkbook, type SheetRow } from '#common/crm/imports/readWorkbook.ts'
import type { ImportConstants } from '#common/crm/imports/records.ts'
import type { SourceFormat } from '#common/crm/imports/sourceFormats.ts'
import { SourceError } from '#common/crm/imports/sourceIssues.ts'
import { findNotation, type WrittenNotation } from '#common/transfer/findNotation.ts'
import { ImportIssueError } from '#common/transfer/importIssues.ts'
import type { Notation } from '#common/transfer/importValues.ts'
import { hint, readImportCsvRecords, separatorOf } from '#common/transfer/readImportCsv.ts'

const MOST_IN_SOURCE = { bytes: 25_000_000, rows: 100_000, columns: 80, letters: 10_000 }

/** Cells of one column that a spreadsheet program has changed in the same way, or could have. */
export interface OddCells {
  column: number
  kind: CellKind
  /** A formula has brought them. */
  isComputed: boolean
  /** Where the first of them stands, and how many there are. */
  line: number
  count: number
}

/** A file with a head and rows, whatever has written it. */
export interface SourceTable {
  headers: string[]
  rows: string[][]
  /** Where each row begins in the file, counted from 1. */
  lines: number[]
  /** Of each row in a workbook, which cells are no texts. */
  kinds: SheetRow['kinds'][]
  /** Of a workbook. */
  sheets: { name: string; isHidden: boolean }[]
  sheet?: string
  /** How many plain numbers stand in each column: they may have lost the zeros at their beginning. */
  numbers: number[]
  /** Where the first of each column stands. */
  firstNumbers: (number | undefined)[]
  odd: OddCells[]
  hidden: { sheet: boolean; columns: boolean; rows: number }
  /** How each column is written. */
  notations: WrittenNotation[]
  /** It comes from where people write 1,5 and 1.000. */
  hasDecimalCommas: boolean
}

/** How a cell is written: as its column tells, and where that does not, as somebody has said of the file. */
export function notationIn(
  table: Pick<SourceTable, 'notations' | 'hasDecimalCommas'>,
  column: number,
  { has_decimal_commas = table.hasDecimalCommas, is_day_first = true }: ImportConstants,
  /** A workbook has stored it as a number. */
  isNumber = false,
): Omit<Notation, 'timeZone'> {
  const {
    hasDecimalCommas = has_decimal_commas,
    hasDecimalStrokes,
    isDayFirst = is_day_first,
  } = table.notations[column] ?? {}
  return { hasDecimalCommas: hasDecimalCommas && !isNumber, hasDecimalStrokes, isDayFirst }
}

interface SourceFile {
  name: string
  bytes: Uint8Array
  /** Of whoever has it: so older files are written. */
  language: Language
  /** The worksheet of a workbook. Of several somebody has to choose first: until then the table is empty. */
  sheet?: string
}

/** Reads a file that somebody has chosen. What is wrong with it, a `SourceError` says. */
export function readSource({ name, bytes, language, sheet }: SourceFile): SourceTable {
  const ending = name.slice(name.lastIndexOf('.') + 1).toUpperCase()
  if (!['CSV', 'TSV', 'TXT', 'XLSX'].includes(ending) || bytes.length > MOST_IN_SOURCE.bytes)
    throw new SourceError('fileType')
  return ending === 'XLSX' ? readSheet(bytes, sheet) : readText(decodeText(bytes, language), ending === 'TSV')
}

const isVisible = { sheet: false, columns: false, rows: 0 }

function readText(whole: string, hasTabs: boolean): SourceTable {
  // No text in the database can hold a zero.
  const text = whole.replace(/^\uFEFF/, '').replaceAll('\0', '')
  const hasHint = hint.test(text)
  const separator = hasTabs && !hasHint ? '\t' : separatorOf(text)
  const records = readRecords(text, separator).slice(hasHint ? 1 : 0)
  const [first, ...rest] = withoutBlanksBeside(fromHeads(records))
  const headers = checkHeaders(first?.cells ?? [])
  if (rest.length > MOST_IN_SOURCE.rows) throw new SourceError('rowCount', MOST_IN_SOURCE.rows)
  if (!rest.length) throw new SourceError('noRows')
  for (const { cells, line } of rest) {
    if (cells.length !== headers.length) throw new SourceError('width', line)
    if (cells.some(cell => cell.length > MOST_IN_SOURCE.letters)) throw new SourceError('cellLength', line)
  }
  const rows = rest.map(({ cells }) => cells.map(withoutFormulaGuard))
  return {
    headers,
    rows,
    lines: rest.map(({ line }) => line),
    kinds: [],
    sheets: [],
    numbers: headers.map(() => 0),
    firstNumbers: [],
    odd: [],
    hidden: isVisible,
    notations: headers.map((_, column) => findNotation(rows.map(cells => cells[column]!))),
    hasDecimalCommas: separator === ';',
  }
}

function readRecords(text: string, separator: ReturnType<typeof separatorOf>) {
  try {
    return readImportCsvRecords(text, separator, true)
  } catch (error) {
    throw error instanceof ImportIssueError ? new SourceError('quote', error.row) : error
  }
}

/** So many lines above a table somebody may look through. */
const MOST_ABOVE = 10

/** The rows from the heads on: lists that people keep by hand have a title above them, which has its row to itself. */
function fromHeads<Row extends { cells: readonly string[] }>(rows: Row[]) {
  const at = rows.findIndex(({ cells }) => cells.filter(cell => cell.trim()).length > 1)
  return at > 0 && at <= MOST_ABOVE ? rows.slice(at) : rows
}

/** Where a blank stands beside a table, spreadsheet programs write one more cell for each row. */
function withoutBlanksBeside<Row extends { cells: string[] }>(rows: Row[]) {
  const width = (rows[0]?.cells.findLastIndex(cell => cell.trim()) ?? -1) + 1
  const isBlank = rows.every(({ cells }) => cells.slice(width).every(cell => !cell.trim()))
  return isBlank ? rows.map(row => ({ ...row, cells: row.cells.slice(0, width) })) : rows
}

function checkHeaders(cells: readonly string[]) {
  if (!cells.length) throw new SourceError('noRows')
  if (cells.length > MOST_IN_SOURCE.columns) throw new SourceError('columnCount', MOST_IN_SOURCE.columns)
  const headers = cells.map(cell => cell.trim())
  if (headers.includes('') || new Set(headers).size < headers.length) throw new SourceError('headers')
  return headers
}

function readSheet(bytes: Uint8Array, wanted?: string): SourceTable {
  const { sheets, readSheet: read } = openWorkbook(bytes, MOST_IN_SOURCE)
  const sheet = wanted ?? (sheets.length === 1 ? sheets[0]!.name : undefined)
  if (sheet === undefined)
    return {
      headers: [],
      rows: [],
      lines: [],
      kinds: [],
      sheets,
      numbers: [],
      firstNumbers: [],
      odd: [],
      hidden: isVisible,
      notations: [],
      hasDecimalCommas: false,
    }
  const { rows: all, hasHiddenColumns } = read(sheet)
  const [first, ...rest] = fromHeads(all)
  // Whoever saves a table of ours as a workbook keeps these signs in it.
  const rows = rest.map(row => ({ ...row, cells: row.cells.map(withoutFormulaGuard) }))
  if (!first || !rows.length) throw new SourceError('noRows')
  if ([...first.kinds.values()].some(kind => kind !== 'NUMBER')) throw new SourceError('headers')
  const headers = checkHeaders(first.cells)
  const numbers = headers.map(() => 0)
  const odd = new Map<string, OddCells>()
  const firstNumbers: SourceTable['firstNumbers'] = headers.map(() => undefined)
  for (const { line, cells, kinds, formulas } of rows) {
    if (cells.length > headers.length) throw new SourceError('noHeader', line)
    while (cells.length < headers.length) cells.push('')
    for (const column of new Set([...kinds.keys(), ...formulas])) {
      const kind = kinds.get(column) ?? 'TEXT'
      const isComputed = formulas.has(column)
      if (kind === 'NUMBER') {
        numbers[column]!++
        firstNumbers[column] ??= line
      }
      const isBlank = !cells[column]?.trim()
      // An error such as #N/A is the matter of its row. What nobody has computed yet is missing in all of them.
      if ((kind === 'NUMBER' && !isComputed) || (kind === 'ERROR') !== isBlank) continue
      const name = `${column} ${kind} ${isComputed}`
      const known = odd.get(name)
      if (known) known.count++
      else odd.set(name, { column, kind, isComputed, line, count: 1 })
    }
  }
  return {
    headers,
    rows: rows.map(({ cells }) => cells),
    lines: rows.map(({ line }) => line),
    kinds: rows.map(({ kinds }) => kinds),
    sheets,
    sheet,
    numbers,
    firstNumbers,
    odd: [...odd.values()].toSorted((one, other) => one.line - other.line || one.column - other.column),
    hidden: {
      sheet: !!sheets.find(({ name }) => name === sheet)?.isHidden,
      columns: hasHiddenColumns,
      rows: all.filter(({ isHidden }) => isHidden).length,
    },
    notations: headers.map((_, column) =>
      findNotation(rows.flatMap(({ cells, kinds }) => (kinds.has(column) ? [] : cells[column]!))),
    ),
    hasDecimalCommas: false,
  }
}

/** Refuses a table whose columns are not those of a format that names them. */
export function checkDeclared(
  { headers, firstNumbers, odd }: Pick<SourceTable, 'headers' | 'firstNumbers' | 'odd'>,
  { header }: SourceFormat,
) {
  if (!header) return
  if (headers.length !== header.length || headers.some((name, at) => name !== header[at]))
    throw new SourceError('declaredHeader', header.join(', '))
  // Only of an amount a number says all.
  const isAmount = (column: number) => header[column] === 'amount'
  const unfit = [
    ...firstNumbers.flatMap((line, column) => (isAmount(column) ? [] : (line ?? []))),
    ...odd.flatMap(({ line, column, kind }) => (isAmount(column) && ['AMOUNT', 'NUMBER'].includes(kind) ? [] : line)),
  ]
  if (unfit.length) throw new SourceError('notText', Math.min(...unfit))
}
