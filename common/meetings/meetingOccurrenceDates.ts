import type { ScheduleCalendar } from '#common/automations/schedule.ts'
import { persianNewYear, readDay } from '#common/calendar/calendarPeriods.ts'
import { addDays, type Day } from '#common/core/days.ts'
import {
  type MeetingRecurrence,
  normalizeMeetingRecurrence,
  numberWithin,
  readDate,
  weekdayCodeOf,
} from '#common/meetings/normalizeMeetingRecurrence.ts'

const USUAL_LIMIT = 52
const HIGHEST_LIMIT = 250

const dayMs = 86_400_000
/** Days are counted from the first one of 1970, which was a Thursday. */
const numberOf = (day: Day) => Date.parse(day) / dayMs
const textOf = (day: number): Day => new Date(day * dayMs).toISOString().slice(0, 10)
const weekdayOf = (day: number) => (((day + 4) % 7) + 7) % 7

/** Nobody plans a meeting for then. */
const FARTHEST = Date.UTC(10_000, 1, 1) / dayMs

/** The first day of a month. Months count from 1, and go on after the twelfth. */
function monthStart(year: number, month: number, calendar?: ScheduleCalendar) {
  if (calendar !== 'persian') return Date.UTC(year, month - 1, 1) / dayMs
  const months = Math.trunc(month - 1)
  const its = Math.trunc(year) + Math.floor(months / 12)
  if (its + 621 >= 10_000) return FARTHEST
  // The first six have 31 days, and all others 30, but for the last one.
  return numberOf(persianNewYear(its)) + (months % 12) * 30 + Math.min(months % 12, 6)
}

const lengthOf = (year: number, month: number, calendar?: ScheduleCalendar) =>
  monthStart(year, month + 1, calendar) - monthStart(year, month, calendar)

/** Which of its weekday a day is in its month, from 1 to 4. One in the last seven days is the last: -1. */
export function weekdayOrdinalInMonth(day: Day, calendar?: ScheduleCalendar) {
  const [year, month, date] = readDay(day, calendar ?? 'iso8601')
  return date + 7 > lengthOf(year, month, calendar) ? -1 : Math.ceil(date / 7)
}

/** The days of a rule from its first one on, without an end. */
function* occurrences(start: Day, { preset, frequency, interval, weekDays, calendar }: MeetingRecurrence) {
  const [year, month, date] = readDay(start, calendar ?? 'iso8601')
  const isCustom = preset === 'custom'

  if (preset === 'weekdays' || (isCustom && frequency === 'week')) {
    const codes: string[] = isCustom ? weekDays : ['MO', 'TU', 'WE', 'TH', 'FR']
    // Weeks are those since the first day, whatever day that was.
    for (let week = 0; ; week += interval)
      for (let day = 0; day < 7; day++) {
        const each = addDays(start, week * 7 + day)
        if (codes.includes(weekdayCodeOf(each))) yield each
      }
  }

  const sameDate = (year: number, month: number) =>
    textOf(monthStart(year, month, calendar) + Math.min(date, lengthOf(year, month, calendar)) - 1)
  function sameWeekday(month: number) {
    const earliest = ordinal < 0 ? lengthOf(year, month, calendar) - 7 : (ordinal - 1) * 7
    const first = monthStart(year, month, calendar) + earliest
    return textOf(first + ((weekdayOf(numberOf(start)) - weekdayOf(first) + 7) % 7))
  }
  const kind = isCustom ? frequency : preset
  const ordinal = weekdayOrdinalInMonth(start, calendar)
  for (let step = 0; ; step += isCustom ? interval : 1)
    if (kind === 'monthly') yield sameWeekday(month + step)
    else if (kind === 'month') yield sameDate(year, month + step)
    else if (kind === 'year' || kind === 'yearly') yield sameDate(year + step, month)
    else yield addDays(start, kind === 'weekly' ? step * 7 : step)
}

/** The days on which a meeting takes place, from its first one on. A rule without an end goes on to the limit. */
export function meetingOccurrenceDates(
  startDate: Day,
  recurrence: unknown,
  { maxOccurrences }: { maxOccurrences?: number } = {},
): Day[] {
  const start = readDate(startDate)
  if (!start) return []
  const rule = normalizeMeetingRecurrence(recurrence, startDate)
  if (rule.preset === 'none') return [startDate]

  const limit = numberWithin(1, HIGHEST_LIMIT, maxOccurrences, USUAL_LIMIT)
  const most = rule.endType === 'count' ? Math.min(rule.count, limit) : limit
  const end = (rule.endType === 'date' && readDate(rule.endDate)) || '9999-12-31'
  const days: Day[] = []
  for (const day of occurrences(start, rule)) {
    if (day > end || day.startsWith('+')) break
    days.push(day)
    if (days.length === most) break
  }
  return days
}
