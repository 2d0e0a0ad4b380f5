import type { RecordOf } from '#common/core/records.ts'
import { browserTimeZone, instantIn } from '#common/core/text/timeZones.ts'
import { addMinutesIso } from '#common/meetings/addMinutesIso.ts'

type Times = Partial<Pick<RecordOf<'Task'>, 'calendar_start_at' | 'calendar_end_at' | 'due_date' | 'start_date'>>

/** When a task begins in the calendar: at the time to which somebody has put it, or else in the morning of its day. */
export function taskCalendarStart({ calendar_start_at, due_date, start_date }: Times, timeZone = browserTimeZone()) {
  if (calendar_start_at) return calendar_start_at
  const day = (due_date || start_date)?.slice(0, 10)
  const start = day && instantIn(timeZone, day, '09:00')
  return start && !Number.isNaN(start.getTime()) ? start.toISOString() : null
}

export function taskCalendarEnd(task: Times, timeZone?: string) {
  const start = taskCalendarStart(task, timeZone)
  return task.calendar_end_at || (start && addMinutesIso(start, 60))
}
