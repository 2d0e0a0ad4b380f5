import type { Day } from '#common/core/days.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

/** How far the clocks of a time zone are ahead at an instant, in milliseconds. */
function aheadAt(timeZone: string, instant: number) {
  const { day, time } = clockIn(timeZone, new Date(instant))
  return Date.parse(`${day}T${time}Z`) - instant
}

/** Says on which day an instant is in a time zone. For very many of them its clocks are looked at once a day. */
export function dayIn(timeZone: string) {
  const ahead = new Map<string, number | null>()
  return (instant: string): Day => {
    const day = instant.slice(0, 10)
    let known = ahead.get(day)
    if (known === undefined) {
      const start = Date.parse(day)
      const [before, after] = [aheadAt(timeZone, start), aheadAt(timeZone, start + 86_400_000)]
      ahead.set(day, (known = before === after ? before : null))
    }
    const moment = Date.parse(instant)
    return new Date(moment + (known ?? aheadAt(timeZone, moment - (moment % 60_000)))).toISOString().slice(0, 10)
  }
}
