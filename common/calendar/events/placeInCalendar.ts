import type { RecordOf } from '#common/core/records.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

type Dated = Pick<RecordOf<'Task'>, 'calendar_start_at' | 'start_date' | 'due_date'>

/** Puts a task to this time. Its days go along if they were those of the calendar. */
export function placeInCalendar(task: Dated, start_at: string, end_at: string, timeZone: string) {
  const [before, after] = [task.calendar_start_at, start_at].map(at => at && clockIn(timeZone, new Date(at)).day)
  const follow = (day: string | null | undefined) => (day && day.slice(0, 10) === before ? { day: after } : undefined)
  const [start, due] = [follow(task.start_date), follow(task.due_date)]
  return {
    calendar_enabled: true,
    calendar_start_at: start_at,
    calendar_end_at: end_at,
    calendar_timezone: timeZone,
    ...(due && { due_date: due.day }),
    ...(due && start && { start_date: start.day }),
  }
}
