import { createCalendarPeriods, readDay } from '#common/calendar/calendarPeriods.ts'
import { addDays, type Day, isDay } from '#common/core/days.ts'
import type { Language } from '#common/core/text/language.ts'

/** A time as somebody has said it: "3", "15:30". */
export interface Clock {
  hour: number
  minute: number
  /** It can not mean the other half of the day. */
  isExact?: boolean
}

/** Morning, noon, afternoon, evening, night. */
export type Part = 0 | 1 | 2 | 3 | 4
export const NIGHT = 4
const units = ['minutes', 'hours', 'days', 'weeks', 'months'] as const
const [HOUR, DAY, WEEK, MONTH] = [1, 2, 3, 4]

export type Repeats = 'daily' | 'weekly' | 'monthly' | 'weekdays'

/** What one phrase says. */
export interface Said {
  day?: Day
  /** The last day, where it names several: "next week". */
  until?: Day
  clock?: Clock
  part?: Part
  /** When it ends. */
  end?: Clock
  endPart?: Part
  /** So many minutes from now. */
  wait?: number
  /** So many minutes long. */
  lasts?: number
  repeats?: Repeats
  /** It names a time, but not which. */
  isUnclear?: true
  /** Belongs to a title, once another day has been named: "On Monday plan the first week of May". */
  isTitle?: true
  /** Means something else in the middle of a sentence: "the Monday meeting", and even "on the 5th floor". */
  isLoose?: 'unless introduced' | 'always'
  /** Means a time only beside another one: "sat", "onda". */
  needsCompany?: true
}

/** What stands in the braces of a phrase. */
export interface Values {
  time: Clock
  time2: Clock
  timeAt: Clock
  timeFrom: Clock
  colon: Clock
  colon2: Clock
  spoken: Clock
  part: Part
  part2: Part
  half: Part
  half2: Part
  number: number
  count: number
  near: number
  unit: number
  weekday: number
  shortWeekday: number
  everyWeekday: number
  month: number
  otherMonth: number
  date: number
  ordinal: number
  year: number
  written: string
}

const gregorian = createCalendarPeriods('en', 'gregorian')
const persian = createCalendarPeriods('en', 'jalali')
type Calendar = typeof gregorian

const unclear: Said = { isUnclear: true }

/** The next day of this name: not today. */
const nextNamed = (today: Day, weekday: number) => addDays(today, ((weekday - new Date(today).getUTCDay() + 6) % 7) + 1)

/** The first such date from a day on, or in a year. */
function findDate(
  { calendar, monthStart, nextMonth }: Calendar,
  today: Day,
  date: number,
  month?: number,
  year?: number,
) {
  const from = year
    ? `${calendar === 'persian' ? year + 621 : year}-${calendar === 'persian' ? '03-25' : '01-01'}`
    : today
  if (!isDay(from)) return
  let start = monthStart(from)
  for (let gone = 0; gone < 14; gone++) {
    const day = addDays(start, date - 1)
    const isRight = (!month || readDay(start, calendar)[1] === month) && monthStart(day) === start
    if (isRight && (year || day >= today)) return day
    start = nextMonth(start)
  }
}

/** "12/31", "31.12.2026", "۱۴۰۵/۱/۱۰". Where both numbers can be the month, English readers differ. */
function readWritten(written: string, today: Day, language: Language): Said {
  const numbers = written.split(/[./]/).map(Number)
  const isYearFirst = numbers[0]! > 31
  const [year, first = 0, second = 0] = isYearFirst ? numbers : [numbers[2], numbers[0], numbers[1]]
  const wholeYear = year !== undefined && year < 100 ? 2000 + year : year
  const isMonthFirst = isYearFirst || (first <= 12 && second > 12)
  const isClear = isMonthFirst || first > 12 || first === second || written.includes('.') || language === 'tr'
  const [month, date] = isMonthFirst ? [first, second] : [second, first]
  const isPersian = wholeYear ? wholeYear < 1700 : language === 'fa'
  const day =
    isClear && month > 0 && month <= 12 && findDate(isPersian ? persian : gregorian, today, date, month, wholeYear)
  return { ...(day ? { day } : unclear), ...(!wholeYear && { isLoose: 'unless introduced' }) }
}

interface Around {
  today: Day
  language: Language
}

type Meaning = (values: Values, around: Around) => Said | undefined

const later = (count: number, unit: number, { today, language }: Around): Said => {
  if (unit <= HOUR) return { wait: count * (unit === HOUR ? 60 : 1) }
  if (unit === MONTH) {
    const calendar = language === 'fa' ? persian : gregorian
    const [, , date] = readDay(today, calendar.calendar)
    // A month from the 31st on may be shorter.
    const [start, next] = [calendar.shiftMonth(today, count), calendar.shiftMonth(today, count + 1)]
    const day = addDays(start, date - 1)
    return Number.isInteger(count) && count <= 24 ? { day: day < next ? day : addDays(next, -1) } : unclear
  }
  const days = count * (unit === WEEK ? 7 : 1)
  return Number.isInteger(days) && days <= 3660 ? { day: addDays(today, days) } : unclear
}

const lasting = (count: number, unit: number): Said | undefined =>
  unit <= HOUR ? { lasts: Math.round(count * (unit === HOUR ? 60 : 1)) } : undefined

/** Weeks begin on Saturday where Persian is spoken. */
const calendarOf = (language: Language) => (language === 'fa' ? persian : gregorian)
const nextWeek = ({ today, language }: Around) => addDays(calendarOf(language).weekStart(today), 7)
const wholeNextWeek = (around: Around): Said => ({ day: nextWeek(around), until: addDays(nextWeek(around), 6) })
const inNextWeek = (weekday: number, around: Around): Said => ({
  day: addDays(nextWeek(around), (weekday - calendarOf(around.language).weekStartsOn + 7) % 7),
})
const dateIn = (calendar: Calendar, { date, year }: Values, month: number, today: Day): Said => {
  const day = findDate(calendar, today, date, month + 1, year)
  return day ? { day } : unclear
}

/** What comes of the phrases of `tongues.ts`. */
export const meanings: Record<string, Meaning> = {
  range: ({ time, timeFrom, colon, time2, colon2, part, half, part2, half2 }) => ({
    clock: time ?? timeFrom ?? colon,
    part: part ?? half,
    end: time2 ?? colon2,
    endPart: part2 ?? half2,
  }),
  time: ({ time, timeAt, colon, spoken, part, half }) => ({
    clock: time ?? timeAt ?? colon ?? spoken,
    part: part ?? half,
  }),
  timeTonight: ({ time }, { today }) => ({ day: today, clock: time, part: NIGHT }),
  timeAt: ({ timeAt }) => ({ clock: timeAt, needsCompany: true }),
  noon: () => ({ clock: { hour: 12, minute: 0, isExact: true } }),
  midnight: () => ({ clock: { hour: 12, minute: 0 }, part: NIGHT }),
  part: ({ part }) => ({ part }),
  partToday: ({ part }, { today }) => ({ part, day: today }),
  loosePart: ({ part }) => ({ part, isLoose: 'always' }),
  tonight: (_, { today }) => ({ day: today, part: NIGHT }),

  near: ({ near }, { today }) => ({ day: addDays(today, near) }),
  weekday: ({ weekday }, { today }) => ({ day: nextNamed(today, weekday), isLoose: 'unless introduced' }),
  shortWeekday: ({ shortWeekday }, { today }) => ({ day: nextNamed(today, shortWeekday), needsCompany: true }),
  comingWeekday: ({ weekday }, { today }) => ({ day: nextNamed(today, weekday) }),
  nextWeekday: ({ weekday, shortWeekday }, around) => inNextWeek(weekday ?? shortWeekday, around),
  date: (values, { today, language }) => dateIn(calendarOf(language), values, values.month, today),
  otherDate: (values, { today }) => dateIn(gregorian, values, values.otherMonth, today),
  written: ({ written }, { today, language }) => readWritten(written, today, language),
  ofMonth({ ordinal }, { today, language }) {
    const day = findDate(calendarOf(language), today, ordinal)
    return { ...(day ? { day } : unclear), isLoose: 'always' }
  },
  ofMonthClearly: ({ date }, { today }) => {
    const day = findDate(gregorian, today, date)
    return day ? { day } : unclear
  },
  weekend: (_, { today }) => ({ day: nextNamed(today, 6), until: addDays(nextNamed(today, 6), 1) }),
  monthEnd: (_, { today, language }) => ({ day: addDays(calendarOf(language).nextMonth(today), -1) }),

  later: ({ count, unit }, around) => later(count, unit, around),
  halfLater: ({ count, unit }, around) => later(count + 0.5, unit, around),
  quarterLater: () => ({ wait: 15 }),
  next({ unit }, around) {
    if (unit < DAY) return unclear
    if (unit === DAY) return { day: addDays(around.today, 1) }
    if (unit === WEEK) return wholeNextWeek(around)
    const { nextMonth } = calendarOf(around.language)
    const day = nextMonth(around.today)
    return { day, until: addDays(nextMonth(day), -1) }
  },
  nextWeek: (_, around) => wholeNextWeek(around),
  lasts: ({ count, unit }) => lasting(count, unit),
  halfLasts: ({ count, unit }) => lasting(count + 0.5, unit),

  everyWeekday: ({ weekday, everyWeekday }, { today }) => ({
    day: nextNamed(today, weekday ?? everyWeekday),
    repeats: 'weekly',
  }),
  every: ({ unit }) => {
    const repeats = ({ days: 'daily', weeks: 'weekly', months: 'monthly' } as const)[units[unit] as 'days']
    return repeats ? { repeats } : unclear
  },
  everyPart: ({ part }) => ({ repeats: 'daily', part }),
  weekdays: () => ({ repeats: 'weekdays' }),

  unclear: () => unclear,
  /** "The first Monday of next month" */
  distant: () => ({ isUnclear: true, isTitle: true }),
  vague: () => ({ isUnclear: true, isLoose: 'always' }),
}
