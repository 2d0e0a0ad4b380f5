import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { DAY_MINUTES } from '#client/ui/calendar/entryPlaces.ts'
import { scheduleBusinessHours } from '#common/calendar/scheduleBusinessHours.ts'
import { normalizeWorkspaceSchedule, WORK_DAY_KEYS } from '#common/calendar/workSchedule.ts'
import type { Day } from '#common/core/days.ts'

const minutesOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3))

/** When the workspace works in the week of a day, by the clock of the person. */
export function useWorkHours(day: Day, timeZone: string) {
  const { weekStartsOn } = useCalendarPeriods()
  const [schedule] = useRecords('WorkspaceSchedule', { limit: 1 }).records
  return useMemo(() => {
    const { businessHours, start } = scheduleBusinessHours(schedule, day, weekStartsOn, timeZone)
    const { work_days, holidays } = normalizeWorkspaceSchedule(schedule, timeZone)
    const weekday = (date: Day) => new Date(date).getUTCDay()
    return {
      opensAt: Math.min(minutesOf(start), DAY_MINUTES / 2),
      workOn: (date: Day) =>
        businessHours
          ? businessHours
              .filter(({ daysOfWeek: [each] }) => each === weekday(date) && !holidays.includes(date))
              .map(({ startTime, endTime }) => [minutesOf(startTime), minutesOf(endTime)] as const)
          : undefined,
      isOff: (date: Day) =>
        !!schedule && (holidays.includes(date) || !work_days.includes(WORK_DAY_KEYS[(weekday(date) + 6) % 7]!)),
    }
  }, [schedule, day, weekStartsOn, timeZone])
}
