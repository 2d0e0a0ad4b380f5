import './calendar.css'
import { useState } from 'react'
import { useToday } from '#client/core/text/clock.ts'
import { useText } from '#client/tasks/calendar/copy.ts'
import { CopyTargets } from '#client/ui/calendar/CopyTargets.tsx'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { TimeField } from '#client/ui/editors/TimeField.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { PopoverClose } from '#client/ui/kit/Popover.tsx'
import { taskCalendarEnd, taskCalendarStart } from '#common/calendar/events/taskCalendarTimes.ts'
import { addDays } from '#common/core/days.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import type { TaskFields } from '#common/tasks/records.ts'

export type CalendarTask = Partial<
  Pick<
    TaskFields,
    | 'calendar_enabled'
    | 'calendar_start_at'
    | 'calendar_end_at'
    | 'calendar_timezone'
    | 'calendar_provider_targets'
    | 'start_date'
    | 'due_date'
  >
>

interface CalendarTimesProps {
  task: CalendarTask
  timeZone: string
  onSave: (patch: CalendarTask) => unknown
}

/** The day and the hours of a task in the calendar. */
export function CalendarTimes({ task, timeZone, onSave }: CalendarTimesProps) {
  const t = useText()
  const today = useToday()
  const [first, last] = [taskCalendarStart(task, timeZone), taskCalendarEnd(task, timeZone)].map(
    instant => instant && clockIn(timeZone, new Date(instant)),
  )
  const [day, setDay] = useState((first && first.day) || today)
  const [from, setFrom] = useState((first && first.time) || '09:00')
  const [to, setTo] = useState((last && last.time) || '10:00')
  const [targets, setTargets] = useState(task.calendar_enabled ? task.calendar_provider_targets : null)
  const start = instantIn(timeZone, day, from)
  // Somebody has dragged it over midnight.
  const isOverNight = !!first && !!last && last.day > first.day && to <= from
  // Until midnight means until the end of the day.
  const end =
    to === '00:00'
      ? new Date(instantIn(timeZone, day, '23:59').getTime() + 60_000)
      : instantIn(timeZone, isOverNight ? addDays(day, 1) : day, to)
  const isBackwards = end <= start

  const save = () =>
    onSave({
      calendar_enabled: true,
      calendar_start_at: start.toISOString(),
      calendar_end_at: end.toISOString(),
      calendar_timezone: timeZone,
      calendar_provider_targets: targets ?? null,
      ...(!task.due_date && { due_date: day }),
    })
  const remove = () =>
    onSave({
      calendar_enabled: false,
      calendar_start_at: null,
      calendar_end_at: null,
      calendar_timezone: null,
      calendar_provider_targets: [],
    })
  return (
    <>
      <DayField label={t('Date')} value={day} required onChange={setDay} />
      <div className="grid grid-cols-2 gap-sm">
        <TimeField label={t('Start time')} value={from} onChange={setFrom} />
        <TimeField
          label={t('End time')}
          value={to}
          onChange={setTo}
          isEnd
          error={isBackwards ? t('The end must be after the start.') : undefined}
        />
      </div>
      <CopyTargets value={targets} onChange={setTargets} />
      <div className="flex justify-between gap-sm">
        {task.calendar_enabled ? (
          <PopoverClose asChild>
            <Button variant="ghost" onClick={() => void remove()}>
              {t('Take out of the calendar')}
            </Button>
          </PopoverClose>
        ) : (
          <span />
        )}
        <PopoverClose asChild>
          <Button disabled={isBackwards} onClick={() => void save()}>
            {task.calendar_enabled ? t('Save') : t('Put into the calendar')}
          </Button>
        </PopoverClose>
      </div>
    </>
  )
}
