import { useMinute } from '#client/core/text/clock.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { type CalendarTask, CalendarTimes } from '#client/tasks/calendar/CalendarTimes.tsx'
import { useText } from '#client/tasks/calendar/copy.ts'
import { TaskProperty } from '#client/tasks/detail/TaskProperty.tsx'
import { useClock } from '#client/ui/calendar/useClock.ts'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { taskCalendarEnd, taskCalendarStart } from '#common/calendar/events/taskCalendarTimes.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

const minutesOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3))

interface CalendarRowProps {
  task: CalendarTask
  /** Without it nobody can change it. */
  onSave?: (patch: Partial<CalendarTask>) => unknown
}

/** When a task stands in the calendar of whoever works on it. */
export function CalendarRow({ task, onSave }: CalendarRowProps) {
  const t = useText()
  const timeZone = useTimeZone()
  const dayLabel = useDayLabel()
  const today = clockIn(timeZone, new Date(useMinute() * 60_000)).day
  const clock = useClock()
  const isThere = !!task.calendar_enabled
  const [start, end] = [taskCalendarStart(task, timeZone), taskCalendarEnd(task, timeZone)].map(
    instant => instant && clockIn(timeZone, new Date(instant)),
  )
  const text =
    isThere && start && end
      ? `${dayLabel(start.day, today)}, ${clock(minutesOf(start.time))} – ${clock(minutesOf(end.time))}`
      : ''
  return (
    <TaskProperty label={t('Calendar')} isSpare={!isThere}>
      {onSave ? (
        <Popover>
          <PopoverTrigger>
            <button type="button" aria-label={[t('Calendar'), text].join(' ').trim()} className="task-property-value">
              {text && <span className="truncate">{text}</span>}
            </button>
          </PopoverTrigger>
          <PopoverContent aria-label={t('Calendar')} className="task-in-calendar">
            <CalendarTimes key={task.calendar_start_at} task={task} timeZone={timeZone} onSave={onSave} />
          </PopoverContent>
        </Popover>
      ) : (
        text
      )}
    </TaskProperty>
  )
}
