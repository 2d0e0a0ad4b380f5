/*
 * Reads the tasks of a search that are due in the days of a month's grid, and shows them in a
 * MonthCalendar. The day that is kept here leads: it gives the days of the grid, these bound the
 * query, and another month from the calendar sets a new day. An error shows above the calendar,
 * with a way to read again.
 */
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { UnreadTasks } from '#client/tasks/rows/UnreadTasks.tsx'
import { useTaskOrder } from '#client/tasks/rows/useTaskOrder.ts'
import { useText } from '#client/tasks/views/calendar/copy.ts'
import { MonthCalendar } from '#client/tasks/views/calendar/MonthCalendar.tsx'
import type { SavedViewProps } from '#client/tasks/views/SavedViewType.ts'

/** Tasks in a calendar. Of those that a page finds, it reads the ones of the month that shows. */
export default function SavedViewCalendar({ search: { query, where = [] } }: Pick<SavedViewProps, 'search'>) {
  const t = useText()
  const calendar = useCalendarPeriods()
  // Today is only where it starts. Later renders keep the day that was chosen, even after
  // midnight.
  const [day, showDay] = useState(useToday())
  // The first and last of these bound the due date below, in addition to the conditions that the
  // search already has.
  const days = calendar.gridDays(day)
  const { records, isLoading, error, reload } = useRecords(
    'Task',
    {
      query,
      where: [...where, { field: 'due_date', texts: [days[0]!, days.at(-1)!], isRange: true }],
      ...useTaskOrder({}),
      projection: 'task_list',
      limit: 500,
    },
    { isWhole: true },
  )
  // For the calendar an error counts as loading, so that an empty day shows a placeholder and does
  // not claim that nothing is due.
  return (
    <>
      {error && <UnreadTasks error={error} reload={reload} />}
      <MonthCalendar tasks={records} day={day} isLoading={isLoading || !!error} onDayChange={showDay}>
        {!records.length && !isLoading && !error && (
          <p className="text-muted">{t('Nothing is due here. Tasks without a date do not show.')}</p>
        )}
      </MonthCalendar>
    </>
  )
}
