import type { Day } from '#common/core/days.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

/** The days that a time zone has within one of UTC, and at which time the second begins, as "20:30". */
function lookAt(day: Day, timeZone: string) {
  const dayAt = (time: string) => clockIn(timeZone, new Date(`${day}T${time}Z`)).day
  const [before, after] = [dayAt('00:00'), dayAt('23:59')]
  const change = before === after ? '' : instantIn(timeZone, after, '00:00').toISOString().slice(11, 16)
  return { change, before, after }
}

/** Says on which day an instant is in a time zone. Of very many of them it looks only once at the clocks of each day. */
export function dayIn(timeZone: string) {
  const known = new Map<Day, ReturnType<typeof lookAt>>()
  return (instant: string): Day => {
    const day = instant.slice(0, 10)
    let look = known.get(day)
    if (!look) known.set(day, (look = lookAt(day, timeZone)))
    return instant.slice(11, 16) < look.change ? look.before : look.after
  }
}
