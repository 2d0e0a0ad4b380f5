import { addDays } from '#common/core/days.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import type { FocusSchedule } from '#common/focus/focusRules.ts'

/** When the next window of these schedules begins, or nothing. */
export function nextStart(schedules: readonly FocusSchedule[], now: Date) {
  const starts = schedules.flatMap(({ enabled, start, timeZone, days }) => {
    if (!enabled) return []
    const today = clockIn(timeZone, now).day
    for (let ahead = 0; ahead <= 7; ahead++) {
      const day = addDays(today, ahead)
      const instant = instantIn(timeZone, day, start)
      if (days.includes(new Date(day).getUTCDay()) && instant > now) return instant
    }
    return []
  })
  return starts.length ? new Date(Math.min(...starts.map(Number))) : undefined
}
