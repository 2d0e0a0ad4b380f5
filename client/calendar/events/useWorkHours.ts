import { useMemo } from 'react'
import { useMyWorkIntervals } from '#client/calendar/shared/useMyWorkIntervals.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { DAY_MINUTES } from '#client/ui/calendar/entryPlaces.ts'
import { scheduleBusinessHours } from '#common/calendar/scheduleBusinessHours.ts'
import { normalizeWorkspaceSchedule, WORK_DAY_KEYS } from '#common/calendar/workSchedule.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { instantIn } from '#common/core/text/timeZones.ts'

const minutesOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3))

/** When the person works in the week of a day, and on which days their workspace does not, by their clock. */
export function useWorkHours(day: Day, timeZone: string) {
  const { weekStartsOn, weekStart } = useCalendarPeriods()
  const first = weekStart(day)
  const [from, to] = [first, addDays(first, 7)].map(each => instantIn(timeZone, each, '00:00').toISOString()) as [
    string,
    string,
  ]
  const own = useMyWorkIntervals(from, to)
  const [schedule] = useRecords('WorkspaceSchedule', { limit: 1 }).records
  return useMemo(() => {
    const { businessHours, start } = scheduleBusinessHours(schedule, first, weekStartsOn, timeZone, own)
    const { work_days, holidays } = normalizeWorkspaceSchedule(schedule, timeZone)
    const weekday = (date: Day) => new Date(date).getUTCDay()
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
  }, [schedule, first, weekStartsOn, timeZone, own])
}
