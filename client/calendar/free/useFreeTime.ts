import { useBusyTimes } from '#client/calendar/free/useBusyTimes.ts'
import { myWorkIntervals } from '#client/calendar/shared/data.ts'
import { useLiveWork } from '#client/calendar/shared/useWorkAnswer.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { FREE_DAYS, nextFreeSlot } from '#common/calendar/nextFreeSlot.ts'
import { normalizeWorkspaceSchedule } from '#common/calendar/workSchedule.ts'
import { addDays } from '#common/core/days.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

/** When the person has time next, and what takes the rest. */
export function useFreeTime(isAnyTime: boolean) {
  const timeZone = useTimeZone()
  const now = useMinute() * 60_000
  const today = clockIn(timeZone, new Date(now)).day
  const last = addDays(today, FREE_DAYS)
  const { busy, ...calendar } = useBusyTimes(today, FREE_DAYS)
  const schedules = useRecords('WorkspaceSchedule', { limit: 1 })
  const isPlanned = useWorkspaceAccess().canAccessApp('rollcall')
  const [from, to] = [today, last].map(day => instantIn(timeZone, day, '00:00').toISOString()) as [string, string]
  const own = useLiveWork(isPlanned ? `${from} ${to}` : null, () => myWorkIntervals({ from, to }))

  const error = (isPlanned && !own.answer && own.error) || schedules.error || calendar.error
  const isLoading =
    calendar.isLoading || (schedules.isLoading && !schedules.records.length) || (isPlanned && !own.answer && !own.error)
  const schedule = normalizeWorkspaceSchedule(schedules.records[0], timeZone)
  return {
    now,
    today,
    timeZone,
    busy,
    slot: isLoading || error ? undefined : nextFreeSlot({ now, busy, schedule, own: own.answer, isAnyTime }),
    isLoading,
    error,
    reload: () => {
      calendar.reload()
      schedules.reload()
      own.reload()
    },
  }
}
