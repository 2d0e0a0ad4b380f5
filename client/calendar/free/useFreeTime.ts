import { useMemo } from 'react'
import { useCalendarEvents } from '#client/calendar/events/shared/useCalendarEvents.ts'
import { myWorkIntervals } from '#client/calendar/shared/data.ts'
import { useLiveWork } from '#client/calendar/shared/useWorkAnswer.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { BOOKING_DAYS } from '#common/calendar/booking/freeSlots.ts'
import type { CalendarEvent } from '#common/calendar/events/calendarEvents.ts'
import { FREE_DAYS, nextFreeSlot } from '#common/calendar/nextFreeSlot.ts'
import { normalizeWorkspaceSchedule } from '#common/calendar/workSchedule.ts'
import { addDays } from '#common/core/days.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import { isTaskClosed } from '#common/tasks/taskStatusState.ts'

/** What takes whole days stands in a calendar at midnight in UTC, and lasts from midnight to midnight where the person is. */
function periodOf({ start_at, end_at, all_day }: CalendarEvent, timeZone: string) {
  const at = (instant: string) =>
    all_day ? instantIn(timeZone, instant.slice(0, 10), '00:00').getTime() : Date.parse(instant)
  return { start: at(start_at), end: at(end_at) }
}

/** When the person has time next, and what takes the rest. */
export function useFreeTime(isAnyTime: boolean) {
  const timeZone = useTimeZone()
  const now = useMinute() * 60_000
  const today = clockIn(timeZone, new Date(now)).day
  const last = addDays(today, FREE_DAYS)
  // A time that they share with somebody can lie as far ahead as people can book.
  const calendar = useCalendarEvents(today, addDays(today, BOOKING_DAYS))
  const schedules = useRecords('WorkspaceSchedule', { limit: 1 })
  const isPlanned = useWorkspaceAccess().canAccessApp('rollcall')
  const [from, to] = [today, last].map(day => instantIn(timeZone, day, '00:00').toISOString()) as [string, string]
  const own = useLiveWork(isPlanned ? `${from} ${to}` : null, () => myWorkIntervals({ from, to }))

  const busy = useMemo(
    () =>
      calendar.events
        .filter(({ type, raw }) => (type === 'external' ? !raw.is_free : type !== 'task' || !isTaskClosed(raw)))
        .map(event => ({ title: event.title, ...periodOf(event, timeZone) })),
    [calendar.events, timeZone],
  )
  const error = (isPlanned && !own.answer && own.error) || schedules.error || calendar.error
  const isLoading =
    calendar.isLoading || (schedules.isLoading && !schedules.records.length) || (isPlanned && !own.answer && !own.error)
  const schedule = normalizeWorkspaceSchedule(schedules.records[0], timeZone)
  return {
    now,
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
