import { normalizeWorkspaceSchedule } from '#common/calendar/workSchedule.ts'
import { isWorkTime, type WorkIntervals } from '#common/calendar/workTime.ts'
import type { RecordOf } from '#common/core/records.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

interface Whom {
  /** Where the person is, and where whoever writes to them is. */
  timeZone: string
  ownTimeZone: string
  /** When their workspace works, if it has said so. */
  schedule?: Partial<RecordOf<'WorkspaceSchedule'>>
  shifts?: WorkIntervals['shifts']
}

/** When people mostly do not work. */
export const isNight = (time: string) => time < '08:00' || time >= '20:00'

/**
 * What to say to somebody who writes to a person at a time at which they do not work: that it is night there, or just that. Nothing if
 * the writer knows it from their own clock.
 */
export function quietHoursOf(now: Date, { timeZone, ownTimeZone, schedule, shifts = [] }: Whom) {
  const { time } = clockIn(timeZone, now)
  const isElsewhere = time !== clockIn(ownTimeZone, now).time
  if (!isElsewhere && !shifts.length) return null
  const works =
    schedule || shifts.length
      ? isWorkTime(normalizeWorkspaceSchedule(schedule, timeZone), now, { shifts })
      : !isNight(time)
  if (works) return null
  return isElsewhere && isNight(time) ? 'night' : 'off'
}
