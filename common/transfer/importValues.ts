import { normalizeEmail } from '#common/access/principals.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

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
const isNothing = (text: string) => /^(|\[\]|null|nan)$/i.test(text)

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

const units = { d: 86_400_000, h: 3_600_000, m: 60_000, s: 1000 }

/** In milliseconds: "1:30", "1h 30m", or a plain number of them. */
export function parseImportDuration(value: unknown) {
  const text = textOf(value).toLowerCase()
  if (isNothing(text)) return 0
  const number = Number(text.replaceAll(',', ''))
  if (Number.isFinite(number)) return number
  const [, hours, minutes, seconds = '0'] = /^(\d+):(\d{1,2})(?::(\d{1,2}))?$/.exec(text) ?? []
  if (hours) return Number(hours) * units.h + Number(minutes) * units.m + Number(seconds) * units.s
  const terms = text.matchAll(/(?<!\d)(\d+(?:\.\d+)?)\s*(d|days?|h|hrs?|hours?|m|mins?|minutes?|s|secs?|seconds?)\b/g)
  return Math.round([...terms].reduce((sum, [, count, unit]) => sum + Number(count) * units[unit![0] as 'd'], 0))
}

/** The first day of the Persian year that begins in this year of ours. */
function newYearOf(year: number): Day {
  const format = new Intl.DateTimeFormat('en-u-ca-persian', { month: 'numeric', day: 'numeric', timeZone: 'UTC' })
  const days = [19, 20, 21, 22].map(day => `${year}-03-${day}`)
  return days.find(day => format.format(new Date(day)).startsWith('1/1')) ?? days[2]!
}

function dayOfPersianDate(year: number, month: number, day: number): Day {
  const before = month <= 7 ? (month - 1) * 31 : 186 + (month - 7) * 30
  return addDays(newYearOf(year + 621), before + day - 1)
}

/** A moment as other programs write it, in milliseconds or seconds too, or null. */
export function parseImportInstant(value: unknown): Date | null {
  const text = textOf(value)
  if (isNothing(text)) return null
  const number = /^\d{9,14}(\.\d+)?$/.test(text) ? Number(text) : undefined
  const date = new Date(number === undefined ? text : number < 1e11 ? number * 1000 : number)
  const year = date.getUTCFullYear()
  return year >= 1900 && year < 2200 ? date : null
}

/** A day of either calendar, or that of a moment in this time zone, or null. */
export function parseImportDay(value: unknown, timeZone: string): Day | null {
  const text = toLatinDigits(textOf(value))
  const [, year, month, day] = (/^(\d{4})[-/.](\d{1,2})[-/.](\d{1,2})(?!\d)/.exec(text) ?? []).map(Number)
  if (year && month && day) {
    if (month > 12 || day > 31) return null
    if (year >= 1300 && year < 1500) return dayOfPersianDate(year, month, day)
    const written = [year, month, day].map(part => String(part).padStart(2, '0')).join('-')
    return parseImportInstant(`${written}T00:00Z`) && addDays(written, 0) === written ? written : null
  }
  const isMoment = /^\d+(\.\d+)?$/.test(text) || /[zZ]$|[+-]\d{2}:?\d{2}$/.test(text)
  const instant = parseImportInstant(text)
  if (!instant) return null
  if (isMoment) return clockIn(timeZone, instant).day
  // Written without a time zone, it is read by the clock of this machine.
  return [instant.getFullYear(), instant.getMonth() + 1, instant.getDate()]
    .map(part => String(part).padStart(2, '0'))
    .join('-')
}

const address = /^[^\s@<>()]+@[^\s@<>()]+\.[^\s@<>()]+$/

/** The address in "Bea <bea@example.com>", or an empty text. */
export function parseImportEmail(value: unknown) {
  const text = textOf(value)
  const email = normalizeEmail(/<([^<>]*)>\s*$/.exec(text)?.[1] ?? text.replace(/^mailto:/i, ''))
  return address.test(email) ? email : ''
}
