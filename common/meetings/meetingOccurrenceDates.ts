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

/** Months count from 0, and go on after the twelfth. */
const dayIn = (year: number, month: number, date: number) => new Date(Date.UTC(year, month, date))

const lastOf = (year: number, month: number) => dayIn(year, month + 1, 0)

const textOf = (day: Date): Day => day.toISOString().slice(0, 10)

/** Which of its weekday a day is in its month, from 1 to 4. One in the last seven days is the last: -1. */
export function weekdayOrdinalInMonth(day: Day) {
  const at = new Date(day)
  const date = at.getUTCDate()
  return date + 7 > lastOf(at.getUTCFullYear(), at.getUTCMonth()).getUTCDate() ? -1 : Math.ceil(date / 7)
}

function nthWeekdayOfMonth(year: number, month: number, weekday: number, ordinal: number) {
  if (ordinal < 0) {
    const last = lastOf(year, month)
    return dayIn(year, month, last.getUTCDate() - ((last.getUTCDay() - weekday + 7) % 7))
  }
  const first = dayIn(year, month, 1)
  return dayIn(year, month, 1 + ((weekday - first.getUTCDay() + 7) % 7) + (ordinal - 1) * 7)
}

/** The days of a rule from its first one on, without an end. */
function* occurrences(start: Day, { preset, frequency, interval, weekDays }: MeetingRecurrence) {
  const first = new Date(start)
  const [year, month, date] = [first.getUTCFullYear(), first.getUTCMonth(), first.getUTCDate()]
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

  const sameDate = (year: number, month: number) => dayIn(year, month, Math.min(date, lastOf(year, month).getUTCDate()))
  const kind = isCustom ? frequency : preset
  const ordinal = weekdayOrdinalInMonth(start)
  for (let step = 0; ; step += isCustom ? interval : 1)
    if (kind === 'monthly') yield textOf(nthWeekdayOfMonth(year, month + step, first.getUTCDay(), ordinal))
    else if (kind === 'month') yield textOf(sameDate(year, month + step))
    else if (kind === 'year' || kind === 'yearly') yield textOf(sameDate(year + step, month))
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
