import './calendar.css'
import { useState } from 'react'
import { useToday } from '#client/core/text/clock.ts'
import { useText } from '#client/tasks/calendar/copy.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { TimeField } from '#client/ui/editors/TimeField.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { PopoverClose } from '#client/ui/kit/Popover.tsx'
import { taskCalendarEnd, taskCalendarStart } from '#common/calendar/events/taskCalendarTimes.ts'
import type { RecordOf } from '#common/core/records.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

interface CalendarTimesProps {
  task: RecordOf<'Task'>
  timeZone: string
}

/** The day and the hours of a task in the calendar. */
export function CalendarTimes({ task, timeZone }: CalendarTimesProps) {
  const t = useText()
  const today = useToday()
  const { saveTaskPatch } = useTaskDetail()
  const [first, last] = [taskCalendarStart(task, timeZone), taskCalendarEnd(task, timeZone)].map(
    instant => instant && clockIn(timeZone, new Date(instant)),
  )
  const [day, setDay] = useState((first && first.day) || today)
  const [from, setFrom] = useState((first && first.time) || '09:00')
  const [to, setTo] = useState((last && last.time) || '10:00')
  const start = instantIn(timeZone, day, from)
  // Until midnight means until the end of the day.
  const end =
    to === '00:00' ? new Date(instantIn(timeZone, day, '23:59').getTime() + 60_000) : instantIn(timeZone, day, to)
  const isBackwards = end <= start

  const save = () =>
    saveTaskPatch({
      calendar_enabled: true,
      calendar_start_at: start.toISOString(),
      calendar_end_at: end.toISOString(),
      calendar_timezone: timeZone,
      ...(!task.due_date && { due_date: day }),
    })
  const remove = () =>
    saveTaskPatch({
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
          error={isBackwards ? t('The end must be after the start.') : undefined}
        />
      </div>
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
