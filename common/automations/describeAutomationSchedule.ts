/*
 * Puts a schedule into words in English, Persian or Turkish. Each language has a grammar of small
 * pieces, and one function picks the pieces that fit the frequency and strings them together: how
 * often, then on which days, then in which months, then at what time. Single runs and runs after
 * completion have openings of their own and leave early, so the wording of units covers only the
 * repeating frequencies.
 */
import type { AutomationSchedule, ScheduleFrequency } from '#common/automations/schedule.ts'
import type { Language } from '#common/core/text/language.ts'
import { toPersianDigits } from '#common/core/text/numbers.ts'

/**
 * These two have no noun to count, so `units` need not name them.
 */
type Unit = Exclude<ScheduleFrequency, 'AFTER_COMPLETION' | 'ONCE'>

/**
 * Monday stands first in each list, so weekday 1 is at index 0 and weekday 7, Sunday, at index 6.
 * The order must be the same in every language.
 */
const weekdays = {
  en: ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday'],
  fa: ['دوشنبه', 'سه‌شنبه', 'چهارشنبه', 'پنج‌شنبه', 'جمعه', 'شنبه', 'یکشنبه'],
  tr: ['Pazartesi', 'Salı', 'Çarşamba', 'Perşembe', 'Cuma', 'Cumartesi', 'Pazar'],
}

/** The names of the weekdays, from Monday on. */
export const weekdayNames = (language: Language): readonly string[] => weekdays[language]

/**
 * `once`, `every` and `afterCompletion` open a sentence. The other pieces are appended as they
 * are, so each brings its own leading space.
 */
interface Grammar {
  once: string
  every: (count: number, unit: Unit) => string
  afterCompletion: (days: number) => string
  onWeekdays: (names: string) => string
  onLastDay: string
  onNthWeekday: (ordinal: number, name: string) => string
  onDays: (days: string) => string
  inMonths: (months: string) => string
  at: (time: string) => string
}

const units: Record<Language, Record<Unit, string>> = {
  en: {
    MINUTELY: 'minute',
    HOURLY: 'hour',
    DAILY: 'day',
    WEEKLY: 'week',
    MONTHLY: 'month',
    QUARTERLY: 'quarter',
    YEARLY: 'year',
  },
  fa: {
    MINUTELY: 'دقیقه',
    HOURLY: 'ساعت',
    DAILY: 'روز',
    WEEKLY: 'هفته',
    MONTHLY: 'ماه',
    QUARTERLY: 'فصل',
    YEARLY: 'سال',
  },
  tr: {
    MINUTELY: 'dakika',
    HOURLY: 'saat',
    DAILY: 'gün',
    WEEKLY: 'hafta',
    MONTHLY: 'ay',
    QUARTERLY: 'çeyrek',
    YEARLY: 'yıl',
  },
}

const persian = (number: number) => toPersianDigits(String(number))

const grammars: Record<Language, Grammar> = {
  en: {
    once: 'One time',
    // Only 1 drops the number: 1 gives "Every week", 2 gives "Every 2 weeks".
    every: (count, unit) => (count === 1 ? `Every ${units.en[unit]}` : `Every ${count} ${units.en[unit]}s`),
    afterCompletion: days => `${days} day${days === 1 ? '' : 's'} after completion`,
    onWeekdays: names => ` on ${names}`,
    onLastDay: ' on the last day',
    // An ordinal of -1 means the last such weekday; others are read as the number of the week.
    onNthWeekday: (ordinal, name) => ` on ${ordinal === -1 ? 'the last' : `week ${ordinal}`} ${name}`,
    onDays: days => ` on day ${days}`,
    inMonths: months => ` of months ${months}`,
    at: time => ` at ${time}`,
  },
  fa: {
    once: 'یک‌بار',
    // Persian names the count even when it is 1, and the noun stays singular after a number.
    every: (count, unit) => `هر ${persian(count)} ${units.fa[unit]}`,
    afterCompletion: days => `${persian(days)} روز پس از تکمیل`,
    onWeekdays: names => ` در ${names}`,
    onLastDay: ' در آخرین روز ماه',
    onNthWeekday: (ordinal, name) => ` در ${name} ${ordinal === -1 ? 'آخر' : `هفته ${persian(ordinal)}`}`,
    // The days arrive as one joined text, so the digits are replaced in the text instead of
    // through `persian`, which takes a number.
    onDays: days => ` در روز ${toPersianDigits(days)}`,
    inMonths: months => ` از ماه‌های ${toPersianDigits(months)}`,
    at: time => ` ساعت ${time}`,
  },
  tr: {
    once: 'Bir kez',
    // The Turkish noun takes no plural after a number.
    every: (count, unit) => (count === 1 ? `Her ${units.tr[unit]}` : `Her ${count} ${units.tr[unit]}`),
    afterCompletion: days => `Tamamlandıktan ${days} gün sonra`,
    onWeekdays: names => ` ${names}`,
    onLastDay: ' ayın son gününde',
    onNthWeekday: (ordinal, name) => ` ${ordinal === -1 ? 'son' : `${ordinal}. hafta`} ${name}`,
    onDays: days => ` ${days}. günde`,
    inMonths: months => ` ${months}. aylarda`,
    at: time => ` saat ${time}`,
  },
}

/** A schedule in one sentence: "Every 2 weeks on Monday, Friday at 09:00". */
export function describeAutomationSchedule(schedule: AutomationSchedule, language: Language = 'en') {
  const say = grammars[language]
  const join = (items: readonly (string | number)[]) => items.join(language === 'fa' ? '، ' : ', ')
  // A number outside 1 to 7 gives an empty name instead of "undefined".
  const nameOf = (weekday: number) => weekdays[language][weekday - 1] ?? ''
  const { frequency, nthWeekday, monthDays, months } = schedule
  // An interval of 0 or none counts as 1.
  const interval = schedule.interval || 1
  const time = say.at(schedule.time || '09:00')
  // Here the interval counts days. This return and the next also narrow `frequency` to `Unit`,
  // which `say.every` requires.
  if (frequency === 'AFTER_COMPLETION') return say.afterCompletion(interval) + time

  if (frequency === 'ONCE') return say.once + time
  const every = say.every(interval, frequency)
  if (['MINUTELY', 'HOURLY', 'DAILY'].includes(frequency)) return every + time
  if (frequency === 'WEEKLY') {
    // `toSorted` returns a copy, so the caller's schedule keeps its order. Weekdays [5, 1] read
    // "Monday, Friday".
    const names = schedule.weekdays.toSorted((one, other) => one - other).map(nameOf)
    return every + say.onWeekdays(join(names)) + time
  }
  // The last day wins over a weekday of the month, and that over plain days. An ordinal of 2 with
  // weekday 1 reads "on week 2 Monday".
  const days = schedule.lastDay
    ? say.onLastDay
    : nthWeekday
      ? say.onNthWeekday(nthWeekday.ordinal, nameOf(nthWeekday.weekday))
      : say.onDays(join(monthDays))
  // Months are told for yearly schedules only: month 3 and day 1 give "Every year on day 1 of
  // months 3 at 09:00".
  const inMonths = frequency === 'YEARLY' && months.length ? say.inMonths(join(months)) : ''
  return every + days + inMonths + time
}
