import { normalizeEmail } from '#common/access/principals.ts'
import { addDays, type Day } from '#common/core/days.ts'
import type { Language } from '#common/core/text/language.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import { foldLetters, wordsOf } from '#common/core/words.ts'
import { parseLocalizedDecimal, parseLocalizedNumber, withoutStrokes } from '#common/fields/localNumbers.ts'

// What the cells of other programs mean. What cannot be read is left out: it never fails an import.

type Fields = Record<string, unknown>
export const isFields = (value: unknown): value is Fields =>
  !!value && typeof value === 'object' && !Array.isArray(value)

/** The first of these fields that says something. */
export const firstOf = (fields: Fields, ...names: string[]) =>
  names.map(name => fields[name]).find(value => value !== undefined && value !== null && value !== '')

export const textOf = (value: unknown) =>
  typeof value === 'string' ? value.trim() : typeof value === 'number' ? String(value) : ''

/** A cell that other programs fill in where there is nothing. */
export const isNothing = (text: string) => /^(|\[\]|null|nan)$/i.test(text)

function parseJson(text: string): unknown {
  if (!/^[[{]/.test(text)) return undefined
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

const isElement = (value: unknown) =>
  typeof value === 'string' ? !!value.trim() : value !== null && value !== undefined

/** Splits at lines, semicolons and bars, but not between quotes. */
function splitImportList(text: string, { commas = false } = {}) {
  const pieces = ['']
  let quote = ''
  for (let at = 0; at < text.length; at++) {
    const letter = text[at]!
    if (/["']/.test(letter) && text[at - 1] !== '\\' && (!quote || quote === letter)) quote = quote ? '' : letter
    const isEnd = !quote && (/[\n;|]/.test(letter) || (commas && letter === ','))
    if (isEnd) pieces.push('')
    else pieces[pieces.length - 1] += letter
  }
  const bare = (piece: string) =>
    piece
      .trim()
      .replace(/^"+|(?<!")"+$/g, '')
      .replace(/^'+|(?<!')'+$/g, '')
      .trim()
  return pieces.map(bare).filter(Boolean)
}

/** What a cell lists, as JSON, in brackets, or with signs between the elements. */
export function parseImportList(value: unknown, options: { commas?: boolean } = {}): unknown[] {
  if (Array.isArray(value)) return value.filter(isElement)
  if (isFields(value)) return [value]
  const text = textOf(value)
  if (isNothing(text)) return []
  const parsed = parseJson(text)
  if (parsed !== undefined) return parseImportList(parsed)
  return /^\[.*\]$/s.test(text) ? splitImportList(text.slice(1, -1), { commas: true }) : splitImportList(text, options)
}

const unitNames: [length: number, names: string][] = [
  [86_400_000, 'd day days gün روز'],
  [3_600_000, 'h hr hrs hour hours sa saat ساعت'],
  [60_000, 'm min mins minute minutes dk dakika دقیقه'],
  [1000, 's sec secs second seconds sn saniye ثانیه'],
]
const unitOf = new Map(unitNames.flatMap(([length, names]) => wordsOf(names).map(name => [name, length])))

/** In milliseconds: "1:30", "1h30", "1h 30m", "1,5 saat", or a plain number of them. */
export function parseImportDuration(value: unknown) {
  // On a Persian keyboard a stroke stands for the decimal sign.
  const text = foldLetters(textOf(value).replace(/٫|(?<=[٠-٩۰-۹])\/(?=[٠-٩۰-۹])/g, '.'))
  if (isNothing(text)) return 0
  const number = Number(text.replaceAll(',', ''))
  if (Number.isFinite(number)) return number
  const [, hours, minutes, seconds = '0'] = /^(\d+)(?::|\s*h\s*)(\d{1,2})(?::(\d{1,2}))?$/.exec(text) ?? []
  if (hours) return Number(hours) * 3_600_000 + Number(minutes) * 60_000 + Number(seconds) * 1000
  const terms = [...text.matchAll(/(?<![\d.,]|\d[:/⁄])(\d+(?:[.,]\d+)?)\s*(\p{L}+)/gu)]
  return Math.round(
    terms.reduce((sum, [, count, unit]) => sum + Number(count!.replace(',', '.')) * (unitOf.get(unit!) ?? 0), 0),
  )
}

/** How the numbers and days of a column are written. `findNotation` says what its cells tell of that. */
export interface Notation {
  timeZone: string
  /** 1,5 and 1.000 instead of 1.5 and 1,000. */
  hasDecimalCommas?: boolean
  /** Of amounts: 8/125 is 8.125, and not 8,125. */
  hasDecimalStrokes?: boolean
  /** 5/4 is in April. */
  isDayFirst?: boolean
}
type Signs = Pick<Notation, 'hasDecimalCommas'>

/** Only a number such as "12.500" can mean two: any other is read as it is written, whatever stands around it. */
function readWritten<Value>(
  parse: (text: string, language: Language) => Value | undefined,
  text: string,
  { hasDecimalCommas }: Signs,
) {
  const [usual, other] = hasDecimalCommas ? (['tr', 'en'] as const) : (['en', 'tr'] as const)
  return parse(text, usual) ?? parse(text, other)
}

/** A number, or undefined. What begins with a zero or is longer than any amount is a code, and would not stay as it is. */
export function parseImportNumber(text: string, signs: Signs = {}) {
  const isCode = /^\s*[-+]?(0\d|\d{16})/.test(toLatinDigits(text))
  return isCode ? undefined : readWritten(parseLocalizedNumber, text, signs)
}

/** The same for an amount of money, of which no digit may be lost. */
export const parseImportAmount = (text: string, signs: Signs & Pick<Notation, 'hasDecimalStrokes'>) =>
  readWritten(parseLocalizedDecimal, signs.hasDecimalStrokes ? text : withoutStrokes(text), signs)

const flags = new Map(
  [
    [true, '1 true yes y x بله بلی evet e var doğru'] as const,
    [false, '0 false no n خیر نه hayır h yok yanlış'] as const,
  ].flatMap(([flag, words]) => wordsOf(words).map(word => [word, flag] as const)),
)

/** Whether a cell says yes, or undefined if it says neither. */
export const parseImportFlag = (text: string) => flags.get(foldLetters(text.trim()))

/** The first day of the Persian year that begins in this year of ours. */
function newYearOf(year: number): Day {
  const format = new Intl.DateTimeFormat('en-u-ca-persian', { month: 'numeric', day: 'numeric', timeZone: 'UTC' })
  const days = [19, 20, 21, 22].map(day => `${year}-03-${day}`)
  return days.find(day => format.format(new Date(day)).startsWith('1/1')) ?? days[2]!
}

function dayOfPersianDate(year: number, month: number, day: number): Day | null {
  const before = month <= 7 ? (month - 1) * 31 : 186 + (month - 7) * 30
  const found = addDays(newYearOf(year + 621), before + day - 1)
  const isThere = day <= (month <= 6 ? 31 : 30) && found < newYearOf(year + 622)
  return isThere ? found : null
}

/** A day of the calendar that has this year, or null if there is none. */
function dayOf(year: number, month: number, day: number): Day | null {
  if (month < 1 || month > 12 || day < 1 || day > 31) return null
  if (year >= 1300 && year < 1500) return dayOfPersianDate(year, month, day)
  const written = [year, month, day].map(part => String(part).padStart(2, '0')).join('-')
  return parseImportInstant(`${written}T00:00Z`) && addDays(written, 0) === written ? written : null
}

const persianMonths = wordsOf('فروردین اردیبهشت خرداد تیر مرداد شهریور مهر آبان آذر دی بهمن اسفند')
const otherMonths = [
  'ژانویه فوریه مارس آوریل مه ژوئن ژوئیه اوت سپتامبر اکتبر نوامبر دسامبر',
  'Ocak Şubat Mart Nisan Mayıs Haziran Temmuz Ağustos Eylül Ekim Kasım Aralık',
].map(wordsOf)

/** "25 Ara 2026", "۴ دی ۱۴۰۵". English months the platform knows. */
function dayWithMonthName(text: string) {
  const [, day, name = '', year] = /(?<!\d)(\d{1,2})\.?\s+(\p{L}+)\.?,?\s+(\d{4})(?!\d)/u.exec(foldLetters(text)) ?? []
  const isMonth = (month: string) => month === name || (name.length > 2 && month.startsWith(name))
  const months = Number(year) < 1500 ? [persianMonths] : otherMonths
  const month = months.map(names => names.findIndex(isMonth) + 1).find(at => at > 0)
  return month ? dayOf(Number(year), month, Number(day)) : null
}

/** A year beside another number, or "25-Dec-26": the platform takes "Sprint 12" for a day in 2001. */
const isWithYear = /\d\D+\d{4}|\d{4}\D+\d|^\d{1,2}[- ]\p{L}+[- ]\d{2}$/u

/** A moment as other programs write it, in milliseconds or seconds too, or null. */
export function parseImportInstant(value: unknown): Date | null {
  const text = textOf(value)
  const number = /^\d{9,14}(\.\d+)?$/.test(text) ? Number(text) : undefined
  if (number === undefined && !isWithYear.test(text)) return null
  const date = new Date(number === undefined ? text : number < 1e11 ? number * 1000 : number)
  const year = date.getUTCFullYear()
  return year >= 1900 && year < 2200 ? date : null
}

const dayAndMonth = /^(\d{1,2})([-/.])(\d{1,2})\2(\d{4}|\d{2})(?!\d)/

const orders: [isDayFirst: boolean, cell: RegExp][] = [
  [true, /^(1[3-9]|2\d|3[01])[-/](0?[1-9]|1[0-2])[-/]\d{2}/],
  [false, /^(0?[1-9]|1[0-2])[-/](1[3-9]|2\d|3[01])[-/]\d{2}/],
]

/**
 * Whether the days of a file stand before their months, as most of those cells say that can mean nothing else: "25/12/2026". Nobody knows
 * where as many say the other.
 */
export function findDayOrder(cells: readonly string[]) {
  let balance = 0
  for (const cell of cells) {
    const [isDayFirst] = orders.find(([, pattern]) => pattern.test(toLatinDigits(cell.trim()))) ?? []
    if (isDayFirst !== undefined) balance += isDayFirst ? 1 : -1
  }
  return balance ? balance > 0 : undefined
}

/** The first day that can mean two, such as "5/4/2026", where `findDayOrder` does not tell which. */
export const doubtfulDayIn = (cells: readonly string[]) =>
  cells.find(cell => {
    if (!dayAndMonth.test(toLatinDigits(cell.trim()))) return false
    const [one, other] = [true, false].map(isDayFirst => parseImportDay(cell, { timeZone: 'UTC', isDayFirst }))
    return one && other && one !== other
  })

const utcMoment = /^\d{4}-\d\d-\d\d[T ](\d\d:\d\d)(:\d\d(\.\d+)?)?(Z|[+-]00:?00)$/i

/**
 * The moment in UTC that a text names, if it is no day there: some programs write days as their first or last moment in UTC, and others as the
 * first one where their people are.
 */
function momentInUtc(text: string) {
  const [, clock = '00:00'] = utcMoment.exec(text) ?? []
  return /^(00:00|23:59)$/.test(clock) ? null : parseImportInstant(text)
}

/** A day of either calendar, or that of a moment in this time zone, or null. */
export function parseImportDay(value: unknown, { timeZone, isDayFirst }: Notation): Day | null {
  const text = toLatinDigits(textOf(value)).replaceAll(/\p{Cf}/gu, '')
  const moment = momentInUtc(text)
  if (moment) return clockIn(timeZone, moment).day
  const [, year, month, day] = (/^(\d{4})[-/.](\d{1,2})[-/.](\d{1,2})(?!\d)/.exec(text) ?? []).map(Number)
  if (year && month && day) return dayOf(year, month, day)
  const [, one, sign, other, end] = dayAndMonth.exec(text) ?? []
  if (end) {
    const year = end.length === 2 ? 2000 + Number(end) : Number(end)
    const isAmerican = /\d\s*[ap]\.?m\b/i.test(text)
    const isAsRead = (isDayFirst && !isAmerican) || sign === '.' || Number(one) > 12 || year < 1500
    return isAsRead && Number(other) <= 12
      ? dayOf(year, Number(other), Number(one))
      : dayOf(year, Number(one), Number(other))
  }
  const named = dayWithMonthName(text)
  if (named) return named
  // Spreadsheets count days, and write them so where a column is not said to hold dates.
  if (/^[2-7]\d{4}$/.test(text)) return addDays('1899-12-30', Number(text))
  const isMoment = /^\d+(\.\d+)?$/.test(text) || /[zZ]$|[+-]\d{2}:?\d{2}$/.test(text)
  const instant = parseImportInstant(text)
  if (!instant) return null
  if (isMoment) return clockIn(timeZone, instant).day
  // Written without a time zone, it is read by the clock of this machine.
  return [instant.getFullYear(), instant.getMonth() + 1, instant.getDate()]
    .map(part => String(part).padStart(2, '0'))
    .join('-')
}

const wholeDay =
  /^\d{5}$|^\d{1,4}([-/.])\d{1,2}\1\d{1,4}|\d{1,2}[.\s-]*\p{L}{1,20}[.,\s-]+\d{2,4}|\p{L}{1,20}\.?\s+\d{1,2}(\p{L}{2})?,?\s+\d{4}/u

/**
 * What the clock shows beside a day: "2:30 PM" and "14.30" are "14:30". Where nothing is said, the day begins. Nothing for a number that is no
 * time.
 */
export function parseImportClock(value: unknown) {
  const text = toLatinDigits(textOf(value))
  const isAfternoon = /\d\s*p\.?m\b|(?<!\p{L})ös(?!\p{L})|بعد|ب\.?ظ/iu.test(text)
  const isMorning = /\d\s*a\.?m\b|(?<!\p{L})öö(?!\p{L})|قبل|ق\.?ظ/iu.test(text)
  const isHalf = isAfternoon || isMorning
  const beside = text.replace(wholeDay, ' ')
  const [, hour, minutes = '00', seconds = '00'] =
    /(\d{1,2}):(\d{2})(?::(\d{2}))?/.exec(text) ??
    /(?<![\d.])(\d{1,2})[.h](\d{2})(?:\.(\d{2}))?(?![\d.])/i.exec(beside) ??
    (isHalf ? /(\d{1,2})/ : /(\d{1,2})\s*h/i).exec(beside) ??
    []
  if (!hour) return /\d/.test(beside) ? undefined : '00:00'
  const hours = isHalf ? (Number(hour) % 12) + (isAfternoon ? 12 : 0) : Number(hour)
  return `${String(hours).padStart(2, '0')}:${minutes}:${seconds}`
}

const withZone =
  /^(.*[\sT]\d{1,2}[:.]\d{2}(?:[:.]\d{2}(?:\.\d+)?)?(?:\s?[ap]\.?m\.?)?)\s*(?:z|utc|gmt|(?:utc|gmt)?([+-])(\d{1,2}):?(\d{2})?)$/is

/** A day with its time, or null. Where the text names no time zone, the clocks of the notation count. */
export function parseImportMoment(value: unknown, notation: Notation): Date | null {
  const text = toLatinDigits(textOf(value)).replaceAll(/\p{Cf}/gu, '')
  if (/^\d{9,14}(\.\d+)?$|^\d{4}-\d\d-\d\dT.*(z|[+-]\d\d:?\d\d)$/i.test(text)) return parseImportInstant(text)
  const [isZoned, local = text, sign = '+', hours = '', minutes = '00'] = withZone.exec(text) ?? []
  const [day, clock] = [parseImportDay(local, notation), parseImportClock(local)]
  if (!day || !clock) return null
  const moment = isZoned
    ? new Date(`${day}T${clock}${sign}${hours.padStart(2, '0')}:${minutes}`)
    : instantIn(notation.timeZone, day, clock)
  return Number.isNaN(moment.getTime()) ? null : moment
}

const address = /^[^\s@<>()]+@[^\s@<>()]+\.[^\s@<>()]+$/

/** The address in "Bea <bea@example.com>", or an empty text. */
export function parseImportEmail(value: unknown) {
  const text = textOf(value)
  const email = normalizeEmail(/<([^<>]*)>\s*$/.exec(text)?.[1] ?? text.replace(/^mailto:/i, ''))
  return address.test(email) ? email : ''
}
