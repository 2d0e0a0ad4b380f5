import type { RecordOf } from '#common/core/records.ts'
import { intlFormatterPool } from '#common/core/text/intlFormatterPool.ts'
import type { NumberingSeriesFields } from '#common/office/records.ts'

/** How many numbers a series still has. */
export interface Capacity {
  /** Null without a limit. */
  remaining: number | null
  next: number
  warning: boolean
}

export type NumberingSeries = NumberingSeriesFields & { id: string; revision: number; capacity: Capacity }

/** With the revision that somebody has edited, if the series is there already. */
export type SeriesDraft = NumberingSeriesFields & { id?: string; revision?: number }

export interface SeriesPreview {
  /** The number that comes next. */
  number: string
  capacity: Capacity
}

export const newSeries: NumberingSeriesFields = {
  name: '',
  prefix: '',
  unitId: '',
  purpose: 'OUTGOING',
  documentKind: '',
  start: '1000',
  width: 4,
  end: '',
  warningAt: '50',
  calendar: 'persian',
  timezone: 'Asia/Tehran',
  annualReset: true,
  includeYear: true,
  allowedEmails: [],
  publicEnabled: false,
  status: 'ACTIVE',
}

/** Letters and digits, with signs between them. */
export const prefixPattern = /^[\p{L}\p{N}]([\p{L}\p{N}/_.-]*[\p{L}\p{N}])?$/u

type Pattern = Pick<NumberingSeriesFields, 'prefix' | 'includeYear' | 'width'>

/** "SAL-OUT-1405-1000" */
export const officialNumber = ({ prefix, includeYear, width }: Pattern, year: string, counter: number | string) =>
  [prefix, ...(includeYear ? [year] : []), String(counter).padStart(width, '0')].join('-')

/** "SAL-OUT-YYYY-1000" */
export const numberPattern = (series: Pattern & Pick<NumberingSeriesFields, 'start'>) =>
  officialNumber(series, 'YYYY', series.start)

/** The year that the calendar of a series shows at an instant, on the clocks of its time zone. */
export function yearOf({ calendar, timezone }: Pick<NumberingSeriesFields, 'calendar' | 'timezone'>, at: Date) {
  const format = intlFormatterPool.dateTimeFormatter(`en-u-ca-${calendar}-nu-latn`, {
    year: 'numeric',
    timeZone: timezone,
  })
  return format.formatToParts(at).find(({ type }) => type === 'year')!.value
}

type Counting = Pick<NumberingSeriesFields, 'start' | 'end' | 'warningAt' | 'annualReset'>

/**
 * What a series has left in a year. Its counter goes on where it stood if somebody has changed meanwhile whether it begins
 * anew each year: no number is given out twice.
 */
export function capacityOf(series: Counting, counters: Record<string, number>, year: string): Capacity {
  const last = series.annualReset ? (counters[year] ?? -1) : Math.max(-1, ...Object.values(counters))
  const next = Math.max(Number(series.start), last + 1)
  const remaining = series.end ? Math.max(0, Number(series.end) - next + 1) : null
  return { next, remaining, warning: remaining !== null && remaining <= Number(series.warningAt || 0) }
}

/** The series as people see it at an instant. */
export function seriesAt({ counters, ...series }: RecordOf<'NumberingSeries'>, at: Date): NumberingSeries {
  return { ...series, capacity: capacityOf(series, counters, yearOf(series, at)) }
}
