import type { CalendarEntry } from '#client/ui/calendar/CalendarEntry.ts'
import { type Day, daysBetween } from '#common/core/days.ts'

export const DAY_MINUTES = 1440

/** What takes a day or more lies across the days, and not within their hours. */
export const isLong = ({ isWhole, day, lastDay, from, to }: CalendarEntry) =>
  isWhole || daysBetween(day, lastDay) * DAY_MINUTES + to - from >= DAY_MINUTES

/**
 * What stands on each day of a week, line by line. What goes on over several days keeps its line, so that there may be gaps above
 * and below it.
 */
export function linesOfWeek<Entry extends CalendarEntry>(entries: readonly Entry[], week: readonly Day[]) {
  const lines = new Map<Day, (Entry | null)[]>(week.map(day => [day, []]))
  const [first, last] = [week[0]!, week.at(-1)!]
  const inWeek = entries.filter(({ day, lastDay }) => day <= last && lastDay >= first)
  const long = inWeek
    .filter(isLong)
    .toSorted((one, other) => one.day.localeCompare(other.day) || other.lastDay.localeCompare(one.lastDay))
  for (const entry of long) {
    const days = week.filter(day => entry.day <= day && day <= entry.lastDay).map(day => lines.get(day)!)
    let line = 0
    while (days.some(taken => taken[line])) line++
    for (const taken of days) {
      while (taken.length < line) taken.push(null)
      taken[line] = entry
    }
  }
  for (const entry of inWeek) if (!isLong(entry)) lines.get(entry.day)?.push(entry)
  return lines
}

/** Where an entry lies within the hours of a day, in minutes, and which part of the width it has. */
export interface Placed<Entry> {
  entry: Entry
  from: number
  to: number
  lane: number
  lanes: number
}

/** Shorter ones still need room for their name. */
const SHORTEST = 20

/** What lies in the hours of a day, side by side where it overlaps. */
export function placeInDay<Entry extends CalendarEntry>(entries: readonly Entry[], day: Day): Placed<Entry>[] {
  const placed = entries
    .filter(entry => !isLong(entry) && entry.day <= day && day <= entry.lastDay)
    .map(entry => ({
      entry,
      from: entry.day < day ? 0 : entry.from,
      to: entry.lastDay > day ? DAY_MINUTES : entry.to,
      lane: 0,
      lanes: 1,
    }))
    .toSorted((one, other) => one.from - other.from || other.to - one.to)

  let together: typeof placed = []
  let ends: number[] = []
  const share = () => {
    for (const each of together) each.lanes = ends.length
    together = []
    ends = []
  }
  for (const each of placed) {
    if (ends.every(end => end <= each.from)) share()
    const free = ends.findIndex(end => end <= each.from)
    each.lane = free < 0 ? ends.length : free
    ends[each.lane] = Math.max(each.to, each.from + SHORTEST)
    together.push(each)
  }
  share()
  return placed
}
