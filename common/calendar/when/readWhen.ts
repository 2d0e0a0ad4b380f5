import { findTimes, MOST_LETTERS } from '#common/calendar/when/findTimes.ts'
import { type Clock, NIGHT, type Part, type Repeats, type Said } from '#common/calendar/when/meanings.ts'
import { takeOut, understood } from '#common/calendar/when/understood.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

/** What a text says of time. */
export interface When {
  day?: Day
  /** The last day, if it names several: "next week". */
  until?: Day
  /** "15:30" */
  time?: string
  /** How many minutes it takes. */
  minutes?: number
  repeats?: Repeats
  /** It names a time, but nobody can tell which: ask for it. */
  isUnclear: boolean
  /** What it says beside that. */
  text: string
}

const DAY = 1440
/** When people mean by a part of the day, if they name no hour. */
const usual = ['09:00', '12:00', '15:00', '18:00', '20:00']

const write = (minutes: number) =>
  [Math.floor((minutes % DAY) / 60), minutes % 60].map(part => String(part).padStart(2, '0')).join(':')

/** The minute of the day, or undefined where hour and part do not fit. It may lie beyond midnight. */
function minuteOf({ hour, minute, isExact }: Clock, part?: Part): number | undefined {
  const said = hour * 60 + minute
  if (part === undefined) return !isExact && hour > 0 && hour < 7 ? said + DAY / 2 : said
  if (hour > 12 || hour === 0) return said
  const hour12 = hour % 12
  if (part === 0) return hour12 * 60 + minute
  if (part === NIGHT) return hour12 < 5 ? DAY + hour12 * 60 + minute : said + DAY / 2
  if (part === 1 && hour === 11) return said
  return (hour12 + 12) * 60 + minute
}

/** Reads what a text says of time, in any of the languages, for somebody whose clock is that of this time zone. */
export function readWhen(text: string, timeZone: string, now = new Date()): When {
  const today = clockIn(timeZone, now)
  const all = findTimes(text, today.day)
  const counted = understood(text, all)
  const said: Said = {}
  const used = counted.filter(({ says }) => {
    const { isLoose: _loose, needsCompany: _company, isTitle, ...rest } = says
    if (isTitle && said.day) return false
    const isNew = (Object.keys(rest) as (keyof typeof rest)[]).every(
      key => rest[key] === undefined || said[key] === undefined || said[key] === rest[key],
    )
    // What comes first says when: "Remind me today that it is due on Friday".
    if (isNew) Object.assign(said, Object.fromEntries(Object.entries(rest).filter(([, value]) => value !== undefined)))
    return isNew
  })
  const isUnclear =
    text.length > MOST_LETTERS || !!said.isUnclear || (!counted.length && all.some(({ needsCompany }) => !needsCompany))
  const rest = takeOut(text, used)
  if (isUnclear) return { isUnclear, text: rest }

  const { repeats, wait, until } = said
  if (wait !== undefined) {
    // A minute that has begun is over.
    const at = clockIn(timeZone, new Date(Math.ceil(now.getTime() / 60_000 + wait) * 60_000))
    return { ...at, isUnclear, text: rest }
  }
  return { ...settle(said, today), ...(until && { until }), ...(repeats && { repeats }), text: rest }
}

function settle(said: Said, now: { day: Day; time: string }): Omit<When, 'text'> {
  const { clock, part, end, endPart, day } = said
  if (!clock) {
    const time = part === undefined ? undefined : usual[part]
    return { ...(day && { day }), ...(time && { time }), ...(said.lasts && { minutes: said.lasts }), isUnclear: false }
  }
  let start = minuteOf(clock, part)
  let minutes = said.lasts
  if (start !== undefined && end) {
    const last = minuteOf(end, endPart ?? part)!
    // "From 3 to 4 pm" begins in the afternoon, and "from 11 to 1" ends there.
    const half = DAY / 2
    if (part === undefined && endPart !== undefined)
      start = [clock.hour * 60 + clock.minute + half, clock.hour * 60 + clock.minute].find(
        each => each < last && (!clock.isExact || each < half),
      )
    const until = start === undefined ? undefined : [last, last + half].find(each => each > start!)
    if (until === undefined) return { isUnclear: true }
    minutes = until - start!
  }
  if (start === undefined) return { isUnclear: true }
  const isToday = !day || day === now.day
  // Beyond the midnight of another day it may be either night.
  if (start >= DAY && !isToday) return { isUnclear: true }
  const isOver = isToday && write(start) <= now.time && start < DAY
  // Whoever says "at 8" in the afternoon means the evening.
  const isOpen = part === undefined && endPart === undefined && !clock.isExact && !said.repeats
  if (isOver && isOpen && start < DAY / 2 && write(start + DAY / 2) > now.time) start += DAY / 2
  const on = start >= DAY ? addDays(day ?? now.day, 1) : day
  return { ...(on && { day: on }), time: write(start), ...(minutes && { minutes }), isUnclear: false }
}
