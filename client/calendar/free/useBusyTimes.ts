import { useMemo } from 'react'
import { useCalendarEvents } from '#client/calendar/events/shared/useCalendarEvents.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import type { CalendarEvent } from '#common/calendar/events/calendarEvents.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import { isTaskClosed } from '#common/tasks/taskStatusState.ts'

/** What takes whole days stands in a calendar at midnight in UTC, and lasts from midnight to midnight where the person is. */
function periodOf({ start_at, end_at, all_day }: CalendarEvent, timeZone: string) {
  const at = (instant: string) =>
    all_day ? instantIn(timeZone, instant.slice(0, 10), '00:00').getTime() : Date.parse(instant)
  return { start: at(start_at), end: at(end_at) }
}

/** What takes the person's time from this day on, for so many days. */
export function useBusyTimes(first: Day, days: number) {
  const timeZone = useTimeZone()
  const { events, ...calendar } = useCalendarEvents(first, addDays(first, days))
  const busy = useMemo(
    () =>
      events
        .filter(({ type, raw }) => (type === 'external' ? !raw.is_free : type !== 'task' || !isTaskClosed(raw)))
        .map(event => ({ title: event.title, ...periodOf(event, timeZone) })),
    [events, timeZone],
  )
  return { ...calendar, busy }
}
