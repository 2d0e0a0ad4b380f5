import './calendar.css'
import { type ReactNode, useMemo, useState } from 'react'
import { useToday } from '#client/core/text/clock.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { useTaskFieldEdits } from '#client/tasks/actions/useTaskFieldEdits.ts'
import { useTaskTable } from '#client/tasks/TaskTable.tsx'
import { CalendarTask } from '#client/tasks/views/calendar/CalendarTask.tsx'
import { useText } from '#client/tasks/views/calendar/copy.ts'
import { PeriodBar } from '#client/tasks/views/PeriodBar.tsx'
import { MonthGrid } from '#client/ui/calendar/MonthGrid.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { addDays, type Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'

type Task = RecordOf<'Task'>

interface MonthCalendarProps {
  tasks: readonly Task[]
  /** Any day of the month that shows. */
  day: Day
  onDayChange: (day: Day) => void
  /** The tasks are on their way. */
  isLoading?: boolean
  /** Nothing can be moved. */
  readOnly?: boolean
  /** Stands beside the name of the month. */
  children?: ReactNode
}

const entryOf = (task: Task) => {
  const day = task.due_date!.slice(0, 10)
  return { id: task.id, day, lastDay: day, from: 0, to: 0, tone: undefined, task }
}

/** A month with the tasks that are due in it, which people move to other days. It stands in a `TaskTable`. */
export function MonthCalendar({ tasks, day, onDayChange, isLoading, readOnly = false, children }: MonthCalendarProps) {
  const t = useText()
  const calendar = useCalendarPeriods()
  const today = useToday()
  const save = useTaskFieldEdits(useTaskTable().level)
  const [opened, open] = useState<Day | null>(today)
  const entries = useMemo(() => tasks.filter(({ due_date }) => due_date).map(entryOf), [tasks])

  function move(task: Task, days: number) {
    // A task of several days keeps its length.
    const [due, start] = [task.due_date, task.start_date].map(date => date?.slice(0, 10))
    void save(task, { due_date: addDays(due!, days), ...(start && { start_date: addDays(start, days) }) })
  }

  return (
    <>
      <PeriodBar
        title={calendar.monthYear(day)}
        labels={{ earlier: t('Previous month'), later: t('Next month') }}
        onMove={direction => onDayChange(calendar.shiftMonth(day, direction))}
        onToday={() => {
          onDayChange(today)
          open(today)
        }}
      >
        {children}
      </PeriodBar>
      <MonthGrid
        entries={entries}
        day={day}
        opened={opened}
        onOpen={open}
        onMove={({ task }, days) => move(task, days)}
        draw={({ id, task }, moving) => <CalendarTask key={id} task={task} isFixed={readOnly} {...moving} />}
        emptyDay={isLoading ? <Skeleton className="h-row" /> : <p>{t('Nothing is due on this day.')}</p>}
      />
    </>
  )
}
