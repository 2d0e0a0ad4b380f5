import { noticeIn } from '#common/core/text/activity/copy.ts'
import { formatDate } from '#common/core/text/dates.ts'
import { intlFormatterPool, isTimeZone } from '#common/core/text/intlFormatterPool.ts'
import { type Language, normalizeLanguage } from '#common/core/text/language.ts'
import { locales } from '#common/core/text/numbers.ts'

/** Of a request for leave what says when it is. */
export interface Leave {
  /** `DAILY` for whole days; anything else is by the hour. */
  leave_type?: string | null
  start_date?: string | null
  from_date?: string | null
  /** Of whole days the first moment after them. */
  end_date?: string | null
  to_date?: string | null
  daily_start_date?: string | null
  daily_end_date?: string | null
  time_zone?: string | null
  timezone?: string | null
}

const HOME_ZONE = 'Asia/Tehran'
const DAY_MS = 86_400_000

const isDaily = ({ leave_type }: Leave) => leave_type?.toUpperCase() === 'DAILY'
const startOf = ({ start_date, from_date }: Leave) => Date.parse(start_date || from_date || '')
const endOf = ({ end_date, to_date }: Leave) => Date.parse(end_date || to_date || '')

/** The first time zone that the platform knows. */
export const leaveTimeZone = ({ time_zone, timezone }: Leave, otherwise = HOME_ZONE) =>
  [time_zone, timezone, otherwise].find(name => name && isTimeZone(name)) || 'UTC'

/** "2026-02-30" is no day. */
function dayOf(text: string | null | undefined) {
  const noon = /^\d{4}-\d\d-\d\d$/.test(text ?? '') ? new Date(`${text}T12:00:00Z`) : undefined
  return noon && !Number.isNaN(noon.getTime()) && noon.toISOString().startsWith(text!) ? noon : undefined
}

function dayIn(timeZone: string, instant: number) {
  if (Number.isNaN(instant)) return
  const options = { timeZone, year: 'numeric', month: '2-digit', day: '2-digit' } as const
  return dayOf(intlFormatterPool.dateTimeFormatter('sv-SE-u-ca-gregory-nu-latn', options).format(instant))
}

/** The calendar days of leave by the day, each as its noon in UTC. */
export function leaveDailyDates(leave: Leave) {
  if (!isDaily(leave)) return
  const timeZone = leaveTimeZone(leave)
  const first = dayOf(leave.daily_start_date) ?? dayIn(timeZone, startOf(leave))
  const last = dayOf(leave.daily_end_date) ?? dayIn(timeZone, endOf(leave) - 1)
  if (!first || !last || last < first) return
  return { first, last, days: Math.round((last.getTime() - first.getTime()) / DAY_MS) + 1 }
}

/** In which calendar and digits dates are shown, if not in those of the language, and the time zone of leave that names none. */
type Place = Pick<Intl.DateTimeFormatOptions, 'calendar' | 'numberingSystem' | 'timeZone'>

/** "9" and "13:30", on a clock of 24 hours. */
function timeIn(place: Place, instant: number, language: Language) {
  const options = { ...place, hour: 'numeric', minute: '2-digit', hourCycle: 'h23' } as const
  const parts = intlFormatterPool.dateTimeFormatter(locales[language], options).formatToParts(instant)
  const [hour, minute] = ['hour', 'minute'].map(type => parts.find(part => part.type === type)!.value)
  return /^[0۰]+$/.test(minute!) ? hour! : `${hour}:${minute}`
}

/** When somebody is away, as a sentence: "Leave from March 1, 2026 to March 4, 2026", "From 9 to 13:30 on …". */
export function formatLeaveRange(leave: Leave, spoken = 'en', place: Place = {}) {
  const language = normalizeLanguage(spoken, 'en')
  const t = noticeIn(language)
  const dateIn = (timeZone: string, instant: Date | number) =>
    formatDate(instant, language, { ...place, timeZone, year: 'numeric', month: 'long', day: 'numeric' })
  if (isDaily(leave)) {
    const dates = leaveDailyDates(leave)
    if (!dates) return t('Daily leave')
    const [first, last] = [dates.first, dates.last].map(day => dateIn('UTC', day))
    if (dates.days === 1) return t('Leave on {0}', first!)
    return dates.days === 2 ? t('Leave on {0} and {1}', first!, last!) : t('Leave from {0} to {1}', first!, last!)
  }
  const [start, end] = [startOf(leave), endOf(leave)]
  if (!(end > start)) return ''
  const timeZone = leaveTimeZone(leave, place.timeZone)
  const [from, until] = [start, end].map(instant => timeIn({ ...place, timeZone }, instant, language))
  const [startDay, endDay] = [start, end].map(instant => dateIn(timeZone, instant))
  return startDay === endDay
    ? t('From {0} to {1} on {2}', from!, until!, startDay!)
    : t('From {0} on {1} to {2} on {3}', from!, startDay!, until!, endDay!)
}
