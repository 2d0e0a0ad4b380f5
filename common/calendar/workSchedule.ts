import type { CalendarChoice } from '#common/calendar/records.ts'
import type { Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

export const WORK_DAY_KEYS = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'] as const
export type WorkDay = (typeof WORK_DAY_KEYS)[number]

/** The days and hours at which a workspace works. */
export interface WorkSchedule {
  /** An IANA name, such as "Europe/Istanbul": the times are meant there. */
  timezone: string
  /** In the order of the week. */
  work_days: WorkDay[]
  /** "09:00" */
  start_time: string
  /** "18:00", or "24:00" for the end of the day. One that is not after the start lies on the next day. */
  end_time: string
  /** Days such as "2026-03-21". */
  holidays: string[]
}

/** Every quarter of an hour, from "00:00" to "23:45". */
export const QUARTER_HOUR_TIMES = Array.from(
  { length: 96 },
  (_, quarter) => `${String(Math.floor(quarter / 4)).padStart(2, '0')}:${String((quarter % 4) * 15).padStart(2, '0')}`,
)

const dayTime = /^([01]\d|2[0-3]):[0-5]\d$/

/** The days of the week in a list, or in a text such as "Sat, Mon" or '["Sat"]'. */
export function normalizeWorkDays(value: unknown): WorkDay[] {
  const list = typeof value === 'string' ? readList(value) : value
  const named = new Set(Array.isArray(list) ? list.map(day => String(day ?? '').trim()) : [])
  return WORK_DAY_KEYS.filter(day => named.has(day))
}

function readList(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text.split(',')
  }
}

export function toggleWorkDay(days: unknown, day: string) {
  const chosen: string[] = normalizeWorkDays(days)
  return normalizeWorkDays(chosen.includes(day) ? chosen.filter(each => each !== day) : [...chosen, day])
}

/** A time of the day such as "09:00", or else the fallback. Only an end can be "24:00". */
export function normalizeScheduleTime(value: unknown, fallback: string, { end = false } = {}) {
  const time = typeof value === 'string' ? value.trim() : ''
  return dayTime.test(time) || (end && time === '24:00') ? time : fallback
}

/** "Asia/Yerevan" was once stored where nobody had chosen a zone. */
const unset = 'Asia/Yerevan'

export function resolveScheduleTimeZone(zone: string | null | undefined, fallback: string | null | undefined) {
  const [own, other] = [zone?.trim(), fallback?.trim() || 'UTC']
  return !own || (own === unset && other !== unset) ? other : own
}

export const defaultWorkSchedule = (zone: string | null | undefined): WorkSchedule => ({
  timezone: zone?.trim() || 'UTC',
  work_days: ['Mon', 'Tue', 'Wed', 'Thu', 'Fri'],
  start_time: '09:00',
  end_time: '18:00',
  holidays: [],
})

/** On which days people work where a language is at home. */
export const usualWorkDays = (language: Language | null | undefined): WorkDay[] =>
  language === 'fa' ? ['Mon', 'Tue', 'Wed', 'Sat', 'Sun'] : defaultWorkSchedule('').work_days

/** When a workspace works, whatever is stored of it. Where nobody has chosen its time zone, it is that of whoever asks. */
export function normalizeWorkspaceSchedule(
  stored: Partial<RecordOf<'WorkspaceSchedule'>> | null | undefined,
  zone: string,
): WorkSchedule {
  const usual = defaultWorkSchedule(zone)
  if (!stored) return usual
  const { timezone, timezone_source, work_days, start_time, end_time, holidays } = stored
  return {
    timezone: timezone_source === 'workspace' && timezone ? timezone : resolveScheduleTimeZone(timezone, zone),
    work_days: work_days == null ? usual.work_days : normalizeWorkDays(work_days),
    start_time: normalizeScheduleTime(start_time, usual.start_time),
    end_time: normalizeScheduleTime(end_time, usual.end_time, { end: true }),
    holidays: Array.isArray(holidays) ? holidays : [],
  }
}

/** The first day of 1970 was a Thursday. */
export const weekdayOf = (day: Day) => WORK_DAY_KEYS[(Date.parse(day) / 86_400_000 + 3) % 7]!

export const isWorkday = ({ work_days, holidays }: Pick<WorkSchedule, 'work_days' | 'holidays'>, day: Day) =>
  work_days.includes(weekdayOf(day)) && !holidays.includes(day)

/** The calendar in which dates are shown to somebody. */
export function resolveCalendarSystem(chosen: CalendarChoice | null | undefined, isPersian: boolean) {
  if (chosen === 'jalali' || chosen === 'gregorian') return chosen
  return isPersian ? 'jalali' : 'gregorian'
}

/** That of a workspace itself. Where nobody has chosen one: the week that goes with the Persian year ends on Friday. */
export const calendarOfWorkspace = (
  chosen: CalendarChoice | null | undefined,
  { work_days }: Pick<WorkSchedule, 'work_days'>,
) => resolveCalendarSystem(chosen, work_days.includes('Sat') && !work_days.includes('Fri'))

const firstHoliday = '1970-01-01'
const lastHoliday = '2100-12-31'
export const mostHolidays = 366

/** Whether a text such as "2026-03-21" names a day that there is. */
function isValidHolidayDate(day: string) {
  if (!/^\d{4}-\d\d-\d\d$/.test(day) || day < firstHoliday || day > lastHoliday) return false
  const date = new Date(`${day}T00:00:00Z`)
  return !Number.isNaN(date.getTime()) && date.toISOString().startsWith(day)
}

/** What is wrong with a schedule, or an empty text if it can be saved. */
export function validateScheduleDraft({ work_days, start_time, end_time, holidays }: WorkSchedule) {
  if (!work_days.length) return 'Choose at least one work day.'
  if (start_time === end_time) return 'Opening and closing times must differ; use 00:00–24:00 for a full day'
  if (!holidays.every(isValidHolidayDate)) return 'Choose a valid holiday date from 1970 to 2100.'
  if (new Set(holidays).size < holidays.length) return 'Each holiday date may appear only once.'
  return ''
}
