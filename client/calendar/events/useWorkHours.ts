import { useMemo } from 'react'
import { useMyWorkIntervals } from '#client/calendar/shared/useMyWorkIntervals.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { DAY_MINUTES } from '#client/ui/calendar/entryPlaces.ts'
import { scheduleBusinessHours } from '#common/calendar/scheduleBusinessHours.ts'
import { normalizeWorkspaceSchedule, WORK_DAY_KEYS } from '#common/calendar/workSchedule.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { instantIn } from '#common/core/text/timeZones.ts'

const weekday = (date: Day) => new Date(date).getUTCDay()
const minutesOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3))

/** When the person works in the seven days from this one on, and on which days their workspace does not, by their clock. */
export function useWorkHours(first: Day, timeZone: string) {
  const [from, to] = [first, addDays(first, 7)].map(each => instantIn(timeZone, each, '00:00').toISOString()) as [
    string,
    string,
  ]
  const own = useMyWorkIntervals(from, to)
  const [schedule] = useRecords('WorkspaceSchedule', { limit: 1 }).records
  return useMemo(() => {
    const { businessHours, start } = scheduleBusinessHours(schedule, first, weekday(first), timeZone, own)
    const { work_days, holidays } = normalizeWorkspaceSchedule(schedule, timeZone)
    return {
      opensAt: Math.min(minutesOf(start), DAY_MINUTES / 2),
      workOn: (date: Day) =>
        businessHours
          ? businessHours
              .filter(({ daysOfWeek: [each] }) => each === weekday(date))
              .map(({ startTime, endTime }) => [minutesOf(startTime), minutesOf(endTime)] as const)
          : undefined,
      isOff: (date: Day) =>
        !!schedule && (holidays.includes(date) || !work_days.includes(WORK_DAY_KEYS[(weekday(date) + 6) % 7]!)),
    }
  }, [schedule, first, timeZone, own])
}
