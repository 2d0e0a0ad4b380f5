import type { CalendarEntry } from '#client/ui/calendar/CalendarEntry.ts'
import { addDays, type Day, daysBetween } from '#common/core/days.ts'

export const DAY_MINUTES = 1440

/** A stretch of time, in minutes after the midnight of its day. */
export interface Stretch {
  day: Day
  from: number
  length: number
}

/** The same stretch of time as an entry has it. */
export function endOf({ day, from, length }: Stretch) {
  const days = Math.floor((from + length - 1) / DAY_MINUTES)
  return { day, from, lastDay: addDays(day, days), to: from + length - days * DAY_MINUTES }
}

export const timeAt = (minutes: number) =>
  [Math.floor(minutes / 60), minutes % 60].map(part => String(part).padStart(2, '0')).join(':')

/** How long an entry takes, in minutes. */
export const lengthOf = ({ day, lastDay, from, to }: CalendarEntry) =>
  daysBetween(day, lastDay) * DAY_MINUTES + to - from

/** What takes a day or more lies across the days, and not within their hours. */
export const isLong = (entry: CalendarEntry) =>
  entry.isWhole ||
  (entry.day !== entry.lastDay && lengthOf(entry) >= DAY_MINUTES) ||
  entry.to - entry.from === DAY_MINUTES

/** What lies across these days, each on the first line that is free on all of its days. */
export function placeAcross<Entry extends CalendarEntry>(entries: readonly Entry[], days: readonly Day[]) {
  const taken: boolean[][] = days.map(() => [])
  return entries
    .filter(entry => entry.day <= days.at(-1)! && entry.lastDay >= days[0]! && isLong(entry))
    .toSorted((one, other) => one.day.localeCompare(other.day) || other.lastDay.localeCompare(one.lastDay))
    .map(entry => {
      const first = days.findIndex(day => day >= entry.day)
      const last = days.findLastIndex(day => day <= entry.lastDay)
      const columns = taken.slice(first, last + 1)
      let line = 0
      while (columns.some(column => column[line])) line++
      for (const column of columns) column[line] = true
      return { entry, first, last, line }
    })
}

/** What stands on each day of a week, line by line. Beside what goes on over several days there may be gaps. */
export function linesOfWeek<Entry extends CalendarEntry>(entries: readonly Entry[], week: readonly Day[]) {
  const lines = new Map<Day, (Entry | null)[]>(week.map(day => [day, []]))
  for (const { entry, first, last, line } of placeAcross(entries, week))
    for (const day of week.slice(first, last + 1)) {
      const column = lines.get(day)!
      while (column.length < line) column.push(null)
      column[line] = entry
    }
  for (const entry of entries) {
    const column = lines.get(entry.day)
    if (column && !isLong(entry)) column.push(entry)
  }
  return lines
}

/** Where an entry lies within the hours of a day, in minutes, and which part of the width it has. */
export interface Placed<Entry> {
  entry: Entry
  from: number
  to: number
  lane: number
  lanes: number
  /** So many of the lanes it takes: those beside it may be free. */
  span: number
}

/** Shorter ones still need room for their name. */
export const SHORTEST = 20

/** How far down it reaches. */
const lowest = ({ from, to }: { from: number; to: number }) => Math.max(to, from + SHORTEST)

/** What lies in the hours of a day, side by side where it overlaps. */
export function placeInDay<Entry extends CalendarEntry>(entries: readonly Entry[], day: Day): Placed<Entry>[] {
  const placed = entries
    .filter(entry => entry.day <= day && day <= entry.lastDay && !isLong(entry))
    .map(entry => ({
      entry,
      from: entry.day < day ? 0 : entry.from,
      to: entry.lastDay > day ? DAY_MINUTES : entry.to,
      lane: 0,
      lanes: 1,
      span: 1,
    }))
    .toSorted((one, other) => one.from - other.from || other.to - one.to)

  let together: typeof placed = []
  let ends: number[] = []
  const share = () => {
    for (const each of together) {
      each.lanes = ends.length
      const beside = together.filter(
        ({ lane, from, to }) => lane > each.lane && from < lowest(each) && lowest({ from, to }) > each.from,
      )
      each.span = Math.min(ends.length, ...beside.map(({ lane }) => lane)) - each.lane
    }
    together = []
    ends = []
  }
  for (const each of placed) {
    if (ends.every(end => end <= each.from)) share()
    const free = ends.findIndex(end => end <= each.from)
    each.lane = free < 0 ? ends.length : free
    ends[each.lane] = lowest(each)
    together.push(each)
  }
  share()
  return placed
}
