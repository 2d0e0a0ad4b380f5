import { toLatinDigits } from '#common/core/text/numbers.ts'
import { doubtfulDayIn, findDayOrder, type Notation } from '#common/transfer/importValues.ts'

/** How a column is written, as far as its cells tell. */
export interface WrittenNotation extends Omit<Notation, 'timeZone'> {
  /** A number that can mean two, if no other tells which: "12.500". Somebody has to say it. */
  doubt?: string
  /** The same of a day: "5/4/2026". */
  doubtfulDay?: string
}

/** With its currency or unit. Nothing longer is a number. */
const number = /^[^\d\p{L}]*(\d[\d.,\s]*?)\s*(?:\p{L}{1,6}|\p{Sc})?$/u
const LONGEST = 40

const doubtful = /^[1-9]\d{0,2}[.,]\d{3}$/
const withPoints = /^([1-9]\d{0,2}(,\d{3})+(\.\d+)?|\d+\.\d+)$/
const withCommas = /^([1-9]\d{0,2}(\.\d{3})+(,\d+)?|\d+,\d+)$/

const betweenThousands = /\d\/(\d{3}\/\d{3}|000)(?!\d)/
const beforeFraction = /^[^/]*\d\/(\d{1,2}|\d{4,})[^\d/]*$|^[^\d/]*(0|\d{4,})\/\d/

/**
 * Whether strokes are the decimal signs of amounts, as "12/5" says. In "850/000" and "1/250/500", they stand between thousands. Where no cell
 * tells, those between Latin digits do not: "250/100" beside "380/100" is a price for a hundred.
 */
function findDecimalStrokes(cells: readonly string[]) {
  let [thousands, fractions] = [0, 0]
  let isLatin = false
  for (const cell of cells) {
    if (cell.length > LONGEST || !cell.includes('/')) continue
    const written = toLatinDigits(cell)
    if (betweenThousands.test(written)) thousands++
    else if (beforeFraction.test(written)) fractions++
    else isLatin ||= /\d\/\d/.test(cell)
  }
  return fractions > thousands || (!thousands && isLatin)
}

/**
 * Looks through a whole column: "1.250,50" says what "12.500" beside it is, and "25/12/2026" what "5/4/2026" is. Most of the cells that tell
 * decide: a single odd one says nothing of the others, and "1,250.00" makes no fractions of as many cells like "12.500".
 */
export function findNotation(cells: readonly string[]): WrittenNotation {
  const found = { points: 0, commas: 0 }
  const doubts = { points: 0, commas: 0 }
  let doubt: string | undefined
  for (const cell of cells) {
    if (cell.length > LONGEST || !/[.,]/.test(cell)) continue
    const written = number.exec(toLatinDigits(cell))?.[1]?.replaceAll(/\s/g, '') ?? ''
    if (doubtful.test(written)) {
      doubt ??= written
      doubts[written.includes('.') ? 'points' : 'commas']++
    } else if (withPoints.test(written)) found.points++
    else if (withCommas.test(written)) found.commas++
  }
  const decimals = found.commas > found.points ? 'commas' : 'points'
  const isTold = found.points !== found.commas && found[decimals] > doubts[decimals]
  const isDayFirst = findDayOrder(cells)
  const doubtfulDay = isDayFirst === undefined && doubtfulDayIn(cells)
  return {
    ...(isTold ? { hasDecimalCommas: decimals === 'commas' } : doubt && { doubt }),
    ...(findDecimalStrokes(cells) && { hasDecimalStrokes: true }),
    isDayFirst,
    ...(doubtfulDay && { doubtfulDay }),
  }
}
