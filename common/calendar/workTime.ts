import { isWorkday, WORK_DAY_KEYS, weekdayOf, type WorkSchedule } from '#common/calendar/workSchedule.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

// When people work: for what is promised within so many hours, and for who is there, and how much they can do.

/** Times of one day, as in a `WorkSchedule`. */
export interface DayHours {
  start: string
  end: string
}

/** Hours that differ from day to day, or that never end. */
export type WorkCalendar = { timezone: string } & (
  | { mode: 'ALWAYS' }
  | {
      mode: 'WEEKLY'
      version: 1
      /** 1 is Monday. What is not there is a free day. */
      weekly: readonly ({ day: number } & DayHours)[]
      /** Days that are not as usual. Without hours nobody works. */
      exceptions: readonly { date: Day; hours: DayHours | null }[]
    }
)

type WorkHours = WorkSchedule | WorkCalendar

const allDay: DayHours = { start: '00:00', end: '24:00' }

function hoursOn(hours: WorkHours, day: Day) {
  if (!('mode' in hours)) return isWorkday(hours, day) ? { start: hours.start_time, end: hours.end_time } : undefined
  if (hours.mode === 'ALWAYS') return allDay
  const exception = hours.exceptions.find(({ date }) => date === day)
  const weekday = WORK_DAY_KEYS.indexOf(weekdayOf(day)) + 1
  return exception ? exception.hours : hours.weekly.find(each => each.day === weekday)
}

/** From one instant until another. */
interface WorkInterval {
  start_at: string
  end_at: string
}

/** What is true of one person alone: the shifts that are planned for them, and their approved leave. */
export interface WorkIntervals {
  shifts: readonly WorkInterval[]
  leave: readonly WorkInterval[]
}

/** What clocks show is the same for a thousand people, and to ask for it takes longer than all else here. */
const MOST_KNOWN = 20_000
function recall<Value>(known: Map<string, Value>, key: string, find: () => Value) {
  const found = known.get(key)
  if (found !== undefined) return found
  if (known.size >= MOST_KNOWN) known.clear()
  const value = find()
  known.set(key, value)
  return value
}

const QUARTER_MS = 900_000
const days = new Map<string, Day>()
/** The day at an instant. Clocks differ by whole quarters of an hour. */
function dayAt(timeZone: string, at: number) {
  const quarter = Math.floor(at / QUARTER_MS)
  return recall(days, `${timeZone} ${quarter}`, () => clockIn(timeZone, new Date(quarter * QUARTER_MS)).day)
}

const instants = new Map<string, number>()
const timeAt = (timeZone: string, day: Day, time: string) =>
  recall(instants, `${timeZone} ${day} ${time}`, () => instantIn(timeZone, day, time).getTime())

/** In ms, as `Date.now()`. */
export interface WorkPeriod {
  start: number
  end: number
}

/** A schedule without a single day of work in so long has none at all, and nothing is counted beyond it. */
export const MOST_WORK_DAYS = 800

/**
 * When the workspace works from an instant on, or one person in it: in a week with shifts in these alone, and never on leave.
 * What begins before midnight belongs to the day on which it begins. `until`: nobody asks for what begins on a later day, so that a
 * schedule with little work is not looked through for years.
 */
export function* workPeriods(
  schedule: WorkHours,
  from: Date,
  { shifts = [], leave = [] }: Partial<WorkIntervals> = {},
  until?: Date,
): Generator<WorkPeriod, void> {
  const away = inOrder(leave)
  let at = from.getTime()
  for (const { start, end } of plannedPeriods(schedule, from, inOrder(shifts), until)) {
    at = Math.max(at, start)
    for (const gone of away) {
      if (gone.start >= end) break
      if (gone.start > at) yield { start: at, end: gone.start }
      at = Math.max(at, gone.end)
    }
    if (end > at) yield { start: at, end }
    at = Math.max(at, end)
  }
}

const inOrder = (intervals: readonly WorkInterval[]): WorkPeriod[] =>
  intervals
    .map(({ start_at, end_at }) => ({ start: Date.parse(start_at), end: Date.parse(end_at) }))
    .sort((one, other) => one.start - other.start)

/** Shifts may overlap, and begin before the instant. */
function* plannedPeriods(
  schedule: WorkHours,
  from: Date,
  shifts: WorkPeriod[],
  until?: Date,
): Generator<WorkPeriod, void> {
  const { timezone } = schedule
  const dayOf = ({ start }: WorkPeriod) => dayAt(timezone, start)
  const weekOf = weeksOf(schedule)
  const weeksWithShifts = new Set(shifts.map(shift => weekOf(dayOf(shift))))
  const waiting = shifts.filter(({ end }) => end > from.getTime()).map(shift => ({ ...shift, day: dayOf(shift) }))

  const last = until && dayAt(timezone, until.getTime())
  let day = addDays(dayAt(timezone, from.getTime()), -1)
  for (let days = 0; days < MOST_WORK_DAYS && !(last && day > last); days++, day = addDays(day, 1)) {
    while (waiting[0] && waiting[0].day <= day) yield waiting.shift()!
    const hours = weeksWithShifts.has(weekOf(day)) ? undefined : hoursOn(schedule, day)
    if (!hours) continue
    const [lastDay, lastTime] =
      hours.end === '24:00' ? [addDays(day, 1), '00:00'] : [hours.end > hours.start ? day : addDays(day, 1), hours.end]
    const end = timeAt(timezone, lastDay, lastTime)
    if (end > from.getTime()) yield { start: timeAt(timezone, day, hours.start), end }
  }
}

/** The first day of the week of a day. Where people work from Saturday to Wednesday, that is a Saturday: weeks begin after rest. */
function weeksOf(hours: WorkHours) {
  const isWorked = WORK_DAY_KEYS.map((key, at) => {
    if (!('mode' in hours)) return hours.work_days.includes(key)
    return hours.mode === 'ALWAYS' || hours.weekly.some(({ day }) => day === at + 1)
  })
  let [first, longest] = [0, 0]
  for (let weekday = 0; weekday < 7; weekday++) {
    let rest = 0
    while (rest < 7 && !isWorked[(weekday - rest + 6) % 7]) rest++
    if (isWorked[weekday] && rest > longest) [first, longest] = [weekday, rest]
  }
  return (day: Day) => addDays(day, -((new Date(day).getUTCDay() + 13 - first) % 7)) // a Sunday is 0 there
}

export function isWorkTime(schedule: WorkHours, at: Date, person?: Partial<WorkIntervals>) {
  const [period] = workPeriods(schedule, at, person)
  return period?.start === at.getTime()
}

/** When so much working time will have passed since an instant, or nothing if the workspace never works. */
export function afterWorkTime(schedule: WorkHours, from: Date, ms: number) {
  let left = ms
  for (const { start, end } of workPeriods(schedule, from)) {
    if (left <= end - start) return new Date(start + left)
    left -= end - start
  }
}

/** How much working time lies between two instants, in ms. */
export function workTimeBetween(schedule: WorkHours, from: Date, to: Date, person?: Partial<WorkIntervals>) {
  let sum = 0
  for (const { start, end } of workPeriods(schedule, from, person, to)) {
    if (start >= to.getTime()) break
    sum += Math.min(end, to.getTime()) - start
  }
  return sum
}
