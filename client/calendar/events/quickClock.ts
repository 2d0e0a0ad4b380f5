import { DAY_MINUTES } from '#client/ui/calendar/entryPlaces.ts'
import type { Day } from '#common/core/days.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

const [MINUTE_MS, DAY_MS] = [60_000, 86_400_000]

/** What the clocks of a time zone show at many instants. To ask the platform each time would take longer than all else. */
export function quickClock(timeZone: string) {
  /** How far the zone is from UTC, by the day of UTC. Missing where that changes within the day. */
  const offsets = new Map<number, number | undefined>()
  const read = (at: number) => {
    const { day, time } = clockIn(timeZone, new Date(at))
    return Date.parse(`${day}T${time}Z`)
  }
  return (instant: string): { day: Day; minutes: number } => {
    const at = Math.floor(Date.parse(instant) / MINUTE_MS) * MINUTE_MS
    const date = Math.floor(at / DAY_MS)
    if (!offsets.has(date)) {
      const [before, after] = [date, date + 1].map(each => read(each * DAY_MS) - each * DAY_MS)
      offsets.set(date, before === after ? before : undefined)
    }
    const offset = offsets.get(date)
    const shown = offset === undefined ? read(at) : at + offset
    return { day: new Date(shown).toISOString().slice(0, 10), minutes: (shown / MINUTE_MS) % DAY_MINUTES }
  }
}
