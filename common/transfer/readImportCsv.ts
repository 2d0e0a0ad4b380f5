import { withoutFormulaGuard } from '#common/core/toCsvText.ts'
import { ImportIssueError } from '#common/transfer/importIssues.ts'

export interface CsvRecord {
  cells: string[]
  /** On which line of the text it begins, counted from 1. */
  line: number
}

const marksOf = { ',': /[",\n]|\r\n?/g, ';': /[";\n]|\r\n?/g, '\t': /["\t\n]|\r\n?/g }
export type Separator = keyof typeof marksOf

/**
 * The records of a text with this sign between the cells. Blank lines are none. `isStrict`: a cell that begins with a quote ends with one. Else
 * something has gone wrong when the file was written, and cells could come into other columns.
 */
export function readImportCsvRecords(text: string, separator: Separator = ',', isStrict = false): CsvRecord[] {
  const records: CsvRecord[] = []
  const marks = new RegExp(marksOf[separator])
  let cells: string[] = []
  let cell = ''
  let isQuoted = false
  let line = 1
  let start = 1
  let from = 0

  function endRecord() {
    cells.push(cell)
    if (cells.some(each => each.trim())) records.push({ cells, line: start })
    cells = []
    cell = ''
  }

  for (let found = marks.exec(text); found; found = marks.exec(text)) {
    const [mark] = found
    const isBreak = mark !== '"' && mark !== separator
    if (isBreak) line++
    if (isQuoted && mark !== '"') continue
    const written = text.slice(from, found.index)
    // Within a cell it means inches, or is what somebody has written.
    if (!isQuoted && mark === '"' && (written.trim() || cell.trim())) continue
    cell += written
    from = marks.lastIndex
    if (mark === separator) {
      cells.push(cell)
      cell = ''
    } else if (isBreak) {
      endRecord()
      start = line
    } else if (isQuoted && text[from] === '"') {
      cell += '"'
      marks.lastIndex = ++from
    } else {
      const next = text[from] ?? '\n'
      if (isStrict && (isQuoted ? ![separator, '\r', '\n'].includes(next) : cell))
        throw new ImportIssueError('csvMalformed', start)
      isQuoted = !isQuoted
    }
  }
  if (isQuoted) throw new ImportIssueError('csvQuote', start)
  cell += text.slice(from)
  if (cell || cells.length) endRecord()
  return records
}

export interface CsvTable {
  headers: string[]
  /** By header. */
  rows: Record<string, string>[]
  /** On which line each row begins. */
  rowNumbers: number[]
  /** Whether it comes from where people write 1,5 and 1.000. */
  hasDecimalCommas: boolean
}

/** Some programs say in a first line of its own what stands between the cells. */
export const hint = /^\s*sep=([,;\t])[\r\n]/i

/** Programs in languages that write 1,5 put semicolons between the cells, and others tabs. */
export function separatorOf(text: string) {
  const said = hint.exec(text)?.[1] as Separator | undefined
  if (said) return said
  const [header = ''] = text
    .trimStart()
    .replaceAll(/"[^"]*"/g, '')
    .split(/[\r\n]/, 1)
  const counted = ([',', ';', '\t'] as const).map(sign => [header.split(sign).length, sign] as const)
  return counted.reduce((most, other) => (other[0] > most[0] ? other : most))[1]
}

/** The same with a header. What our own exports have kept from being formulas reads as before. */
export function readImportCsvTable(text: string): CsvTable {
  // No text in the database can hold a zero.
  const sound = text.replaceAll('\0', '')
  const separator = separatorOf(sound)
  const [first, ...records] = readImportCsvRecords(sound, separator).slice(hint.test(sound) ? 1 : 0)
  const headers = (first?.cells ?? []).map(header => header.replace(/^\uFEFF/, '').trim())
  for (const { cells, line } of records)
    if (cells.slice(headers.length).some(cell => cell.trim())) throw new ImportIssueError('csvColumns', line)
  return {
    headers,
    rows: records.map(({ cells }) =>
      Object.fromEntries(headers.map((header, at) => [header, withoutFormulaGuard(cells[at] ?? '')])),
    ),
    rowNumbers: records.map(({ line }) => line),
    hasDecimalCommas: separator === ';',
  }
}
