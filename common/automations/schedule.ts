import { addWorkdays } from '#common/calendar/addWorkdays.ts'
import { readDay } from '#common/calendar/calendarPeriods.ts'
import { isWorkday, type WorkSchedule } from '#common/calendar/workSchedule.ts'
import { addDays, type Day, daysBetween } from '#common/core/days.ts'
import { browserTimeZone, clockIn, instantIn } from '#common/core/text/timeZones.ts'

/** What rules do can come more often than what has a day of its own, such as a repeated task. */
export const DAY_FREQUENCIES = ['DAILY', 'WEEKLY', 'MONTHLY', 'QUARTERLY', 'YEARLY', 'AFTER_COMPLETION'] as const
export const SCHEDULE_FREQUENCIES = ['ONCE', 'MINUTELY', 'HOURLY', ...DAY_FREQUENCIES] as const
export type ScheduleFrequency = (typeof SCHEDULE_FREQUENCIES)[number]

export const SCHEDULE_CALENDARS = ['iso8601', 'persian'] as const
export type ScheduleCalendar = (typeof SCHEDULE_CALENDARS)[number]

/** What becomes of a day on which nobody works: it stays, is left out, or gives way to the next working day. */
export const DAY_OFF_POLICIES = ['NONE', 'SKIP', 'NEXT'] as const
/** What becomes of a day that a month lacks: it is left out, or gives way to the last one of the month. */
export const INVALID_DATE_POLICIES = ['SKIP', 'LAST'] as const
/** Which of two instants is meant where clocks skip or repeat an hour. `compatible`: the later one if they skip it, else the earlier one. */
export const DISAMBIGUATIONS = ['compatible', 'earlier', 'later'] as const
/** What becomes of runs that were missed because no server ran: only the last one is made up for, all are, or none. */
export const MISFIRE_POLICIES = ['LATEST', 'ALL', 'SKIP'] as const
/** Whether a run begins while the one before it is still going on. */
export const OVERLAP_POLICIES = ['ALLOW', 'SKIP'] as const
export const MOST_CATCH_UP = 100
export type Workdays = Pick<WorkSchedule, 'work_days' | 'holidays'>

/** When something happens again and again. Days and `time` are those of the time zone, numbers of days those of the calendar. */
export interface AutomationSchedule {
  version: 1
  frequency: ScheduleFrequency
  /** Every how many of them. For AFTER_COMPLETION it is the number of days. */
  interval: number
  timezone: string
  calendar: ScheduleCalendar
  startDate: Day
  time: string
  /** What a month lacks is left out. */
  monthDays: number[]
  /** From 1, Monday, to 7. */
  weekdays: number[]
  months: number[]
  /** Instead of `monthDays`: the last day, or a weekday of the first week and so on, with -1 for the last one. */
  lastDay: boolean
  nthWeekday: { ordinal: number; weekday: number } | null
  excludedDates: Day[]
  workingDay?: (typeof DAY_OFF_POLICIES)[number]
  endDate: Day | null
  /** How often it happens in all. */
  count: number | null
  // Only rules say these. What is missing reads as the first of its values.
  invalidDate?: (typeof INVALID_DATE_POLICIES)[number]
  disambiguation?: (typeof DISAMBIGUATIONS)[number]
  misfire?: (typeof MISFIRE_POLICIES)[number]
  /** How many missed runs are made up for at most, the last ones. Without a number, 20. */
  maxCatchUp?: number
  overlap?: (typeof OVERLAP_POLICIES)[number]
  /** Each time is a run of its own. */
  mode?: 'CREATE'
}

export function defaultAutomationSchedule(timezone = browserTimeZone()): AutomationSchedule {
  return {
    version: 1,
    frequency: 'MONTHLY',
    interval: 1,
    timezone,
    calendar: 'iso8601',
    startDate: clockIn(timezone, new Date()).day,
    time: '09:00',
    monthDays: [1],
    weekdays: [1],
    months: [1],
    lastDay: false,
    nthWeekday: null,
    excludedDates: [],
    endDate: null,
    count: null,
  }
}

const dayMs = 86_400_000

export const weekdayOf = (day: Day) => new Date(day).getUTCDay() || 7

const inMonthOf = (day: Day, days: number, calendar: ScheduleCalendar) =>
  readDay(addDays(day, days), calendar)[1] === readDay(day, calendar)[1]

function fitsInMonth(schedule: AutomationSchedule, day: Day) {
  const { lastDay, nthWeekday, monthDays, calendar, invalidDate } = schedule
  if (lastDay) return !inMonthOf(day, 1, calendar)
  const [, , number] = readDay(day, calendar)
  if (!nthWeekday) {
    const isLacking = invalidDate === 'LAST' && monthDays.some(each => each > number) && !inMonthOf(day, 1, calendar)
    return isLacking || monthDays.includes(number)
  }
  const { ordinal, weekday } = nthWeekday
  if (weekdayOf(day) !== weekday) return false
  return ordinal === -1 ? !inMonthOf(day, 7, calendar) : Math.ceil(number / 7) === ordinal
}

/** Whether something happens on a day, of those from the start on. */
function fits(schedule: AutomationSchedule, day: Day) {
  const { frequency, calendar, startDate, weekdays, excludedDates } = schedule
  if (excludedDates.includes(day)) return false
  const interval = schedule.interval || 1
  if (frequency === 'ONCE') return day === startDate
  if (frequency === 'DAILY') return daysBetween(startDate, day) % interval === 0
  if (frequency === 'WEEKLY') {
    // The first day of all was a Thursday. Weeks begin on Monday, and in the Persian calendar on Saturday.
    const weekOf = (each: Day) => Math.floor((Date.parse(each) / dayMs + (calendar === 'persian' ? 5 : 3)) / 7)
    return weekdays.includes(weekdayOf(day)) && (weekOf(day) - weekOf(startDate)) % interval === 0
  }
  return isItsMonth(schedule, day) && fitsInMonth(schedule, day)
}

/** Whether a schedule that goes by months knows the month of this day. */
function isItsMonth({ frequency, calendar, startDate, months, ...schedule }: AutomationSchedule, day: Day) {
  const interval = schedule.interval || 1
  const [year, month] = readDay(day, calendar)
  const [firstYear, firstMonth] = readDay(startDate, calendar)
  if (frequency === 'YEARLY') return (year - firstYear) % interval === 0 && months.includes(month)
  const monthsGone = (year - firstYear) * 12 + month - firstMonth
  return monthsGone % (frequency === 'QUARTERLY' ? interval * 3 : interval) === 0
}

/** What happens on 29 February every third year takes this long to happen again. */
const mostYears = 40

/** What has not come by then never does, whatever end was chosen. */
function lastDayFrom(first: Day, { endDate }: AutomationSchedule) {
  const farthest = addDays(first, mostYears * 366)
  return endDate && endDate < farthest ? endDate : farthest
}

/** Where nobody ever works, all days count. */
const isDayOff = (works: Workdays | undefined, day: Day) => !!works?.work_days.length && !isWorkday(works, day)

/** Whether a day is left out because nobody works. */
export const isLeftOut = ({ workingDay }: AutomationSchedule, day: Day, works?: Workdays) =>
  workingDay === 'SKIP' && isDayOff(works, day)

/** The day on which something runs that falls on this one, if it does: a day off can give way to the next working day. */
function runDayOf(schedule: AutomationSchedule, day: Day, works?: Workdays) {
  if (!fits(schedule, day) || isLeftOut(schedule, day, works)) return
  const run = schedule.workingDay === 'NEXT' && works && isDayOff(works, day) ? addWorkdays(works, day, 1) : day
  return schedule.excludedDates.includes(run) ? undefined : run
}

/**
 * The days that have their run on this one: itself, and those off before it that give way to it. What comes several times a day gives way to
 * none.
 */
export function daysOfRun(schedule: AutomationSchedule, run: Day, works?: Workdays) {
  const days: Day[] = []
  if (stepOf(schedule)) return days
  for (let day = run; day === run || isDayOff(works, day); day = addDays(day, -1))
    if (day >= schedule.startDate && runDayOf(schedule, day, works) === run) days.push(day)
  return days
}

/** How far something has come with its schedule. */
export interface ScheduleProgress {
  /** On how many days it has run since the first, or how often if it comes several times a day. */
  runs: number
  /** The last of them. With it all up to then are served, whatever becomes of days off afterwards. */
  last?: Day
}

/** How long it takes until something happens again that comes several times a day. */
export function stepOf({ frequency, interval }: AutomationSchedule) {
  const minutes = frequency === 'HOURLY' ? 60 : frequency === 'MINUTELY' ? 1 : 0
  return minutes * 60_000 * (interval || 1)
}

/** The instant at which something happens on a day, also in a night in which the clocks change. */
function instantOf({ timezone, time, disambiguation }: AutomationSchedule, day: Day) {
  const usual = instantIn(timezone, day, time)
  if (!disambiguation) return usual
  const shown = Date.parse(`${day}T${time}Z`)
  const clockAt = (instant: number) => {
    const clock = clockIn(timezone, new Date(instant))
    return Date.parse(`${clock.day}T${clock.time}Z`)
  }
  // By the clocks as they were half a day before, and as they are half a day later.
  const byClockOf = (instant: number) => shown - (clockAt(instant) - instant)
  const before = byClockOf(usual.getTime() - dayMs / 2)
  const after = byClockOf(usual.getTime() + dayMs / 2)
  const [only, other] = [before, after].filter(instant => clockAt(instant) === shown)
  if (only !== undefined && other === undefined) return new Date(only)
  if (disambiguation === 'compatible') return new Date(before)
  return new Date(disambiguation === 'earlier' ? Math.min(before, after) : Math.max(before, after))
}

/** Rules always say what they do when clocks change. */
const ofRule = (schedule: AutomationSchedule): AutomationSchedule => ({
  ...schedule,
  disambiguation: schedule.disambiguation ?? 'compatible',
})

/** These go by the time that has passed since the first one, also when clocks change. */
function nextInstant(schedule: AutomationSchedule, after: Date, works?: Workdays) {
  const { timezone, startDate, excludedDates } = schedule
  const step = stepOf(schedule)
  const first = instantOf(schedule, startDate).getTime()
  let at = first + Math.max(0, Math.floor((after.getTime() - first) / step) + 1) * step
  const last = lastDayFrom(clockIn(timezone, new Date(at)).day, schedule)
  while (true) {
    const { day } = clockIn(timezone, new Date(at))
    if (day > last) return
    if (!excludedDates.includes(day) && !isLeftOut(schedule, day, works)) return { day, at: new Date(at) }
    const morning = instantIn(timezone, addDays(day, 1), '00:00').getTime()
    at = first + Math.ceil((morning - first) / step) * step
  }
}

/** The next day and instant of a schedule after this one, if there is any. What follows a completion has none of its own. */
export function nextRun(
  schedule: AutomationSchedule,
  after: Date,
  works?: Workdays,
  served?: Day,
): { day: Day; at: Date } | undefined {
  const { frequency, timezone, startDate, workingDay } = schedule
  if (frequency === 'AFTER_COMPLETION') return
  if (stepOf(schedule)) return nextInstant(schedule, after, works)
  // What gives way to a working day may have had its own since the one before that.
  const { day: today } = clockIn(timezone, after)
  const earliest = workingDay === 'NEXT' && works ? addWorkdays(works, today, -1) : today
  const first = earliest > startDate ? earliest : startDate
  const last = frequency === 'ONCE' ? startDate : lastDayFrom(first, schedule)
  const goesByMonths = ['MONTHLY', 'QUARTERLY', 'YEARLY'].includes(frequency)
  for (let day = first; day <= last; day = addDays(day, 1)) {
    if (goesByMonths && !isItsMonth(schedule, day)) {
      // Days of other months are most of those in forty years.
      const [, , number] = readDay(day, schedule.calendar)
      if (number < 28) day = addDays(day, 28 - number)
      continue
    }
    const run = runDayOf(schedule, day, works)
    if (run && served && day <= served && run > served) continue
    const at = run && instantOf(schedule, run)
    if (at && at > after) return { day: run, at }
  }
}

/** The one that follows the run of a certain day. What should have happened until now is not made up for. */
export const followingRun = (schedule: AutomationSchedule, day: Day, now = new Date()) =>
  nextRun(schedule, new Date(Math.max(now.getTime(), instantIn(schedule.timezone, day, schedule.time).getTime())))

/**
 * What a schedule comes to while somebody is still writing it. `since`: the day of a run that is there already. `progress`: how far a rule
 * has come with it.
 */
export function previewSchedule(
  schedule: AutomationSchedule,
  now: Date,
  since?: Day,
  works?: Workdays,
  progress?: ScheduleProgress,
) {
  const { frequency, interval, time, monthDays, months } = schedule
  const isWhole = !!interval && !!time && !!monthDays.length && !!months.length
  const next = isWhole
    ? since
      ? followingRun(schedule, since, now)
      : upcomingRuns(schedule, now, 1, works, progress)[0]
    : undefined
  // Its last day comes too early, or there is no such day, as the 31st of February.
  const isEmpty = isWhole && !next && frequency !== 'AFTER_COMPLETION'
  const isDone = isEmpty && !!progress && !!schedule.count && progress.runs >= schedule.count
  return { next, isEmpty, isDone, canBeSaved: isWhole && !isEmpty }
}

/** The next runs of a schedule that ends after some of them, after this instant. */
export function upcomingRuns(
  planned: AutomationSchedule,
  after: Date,
  most: number,
  works?: Workdays,
  { runs: had, last }: ScheduleProgress = { runs: 0 },
  until = new Date(8.64e15),
) {
  const schedule = ofRule(planned)
  const left = (schedule.count ?? Infinity) - had
  const runs: { day: Day; at: Date }[] = []
  for (
    let run = nextRun(schedule, after, works, last);
    run && run.at <= until && runs.length < Math.min(left, most);
    run = nextRun(schedule, run.at, works, last)
  )
    runs.push(run)
  return runs
}

/**
 * When something runs that has waited for the end of days off, and would have run by now if its own day had always been a working day, as
 * it is since somebody has corrected that. Nothing: it has not come yet.
 */
export function belatedRun(planned: AutomationSchedule, days: readonly Day[], now: Date, works?: Workdays) {
  const schedule = ofRule(planned)
  const hasPassed = (day: Day) => {
    const run = runDayOf(schedule, day, works)
    return !!run && instantOf(schedule, run) <= now
  }
  if (!works || !days.some(hasPassed)) return
  const { day: today } = clockIn(schedule.timezone, now)
  const at = instantOf(schedule, isDayOff(works, today) ? addWorkdays(works, today, 1) : today)
  return at > now ? at : now
}

/** What is only minutes late has not been missed. */
const lateMs = 5 * 60_000

/**
 * Of what comes several times a day and does not end after some runs, the last ones between two instants, read backwards: in a long time
 * there are very many.
 */
function lastInstants(schedule: AutomationSchedule, planned: Date, now: Date, most: number, works?: Workdays) {
  const { timezone, endDate, excludedDates } = schedule
  const step = stepOf(schedule)
  const start = planned.getTime()
  const runs: Date[] = []
  let steps = Math.floor((now.getTime() - start) / step)
  while (steps > 0 && runs.length < most) {
    const at = new Date(start + steps * step)
    const { day } = clockIn(timezone, at)
    if ((endDate && day > endDate) || excludedDates.includes(day) || isLeftOut(schedule, day, works))
      steps = Math.ceil((instantIn(timezone, day, '00:00').getTime() - start) / step) - 1
    else {
      runs.unshift(at)
      steps--
    }
  }
  return runs
}

/** What is to be made of a run whose time has come, and of those that were missed since. The last one comes last. */
export function dueRuns(
  schedule: AutomationSchedule,
  planned: Date,
  now: Date,
  works?: Workdays,
  { runs, last }: ScheduleProgress = { runs: 0 },
): Date[] {
  const { misfire = 'LATEST', maxCatchUp = 20, timezone, workingDay } = schedule
  const most = misfire === 'ALL' ? maxCatchUp : 1
  const step = stepOf(schedule)
  const { day } = clockIn(timezone, planned)
  // A day that is off since this was planned is left out, or is found again on the next working day.
  const isOff = isLeftOut(schedule, day, works) || (workingDay === 'NEXT' && !step && isDayOff(works, day))
  const first = isOff ? [] : [planned]
  const later =
    step && !schedule.count
      ? lastInstants(schedule, planned, now, most, works)
      : upcomingRuns(schedule, planned, Infinity, works, { runs: runs + first.length, last }, now).map(({ at }) => at)
  const due = [...first, ...later].slice(-most)
  return misfire === 'SKIP' ? due.filter(at => now.getTime() - at.getTime() < lateMs) : due
}

/** Whether clocks may skip or repeat the time of a schedule. They change at night. */
export function meetsClockChange({ timezone, time, startDate }: AutomationSchedule) {
  const noonIn = (month: string) => instantIn(timezone, `${startDate.slice(0, 4)}-${month}-01`, '12:00').getUTCHours()
  return time < '04:00' && noonIn('01') !== noonIn('07')
}
