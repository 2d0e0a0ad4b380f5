import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useTaskBackground } from '#client/core/tasks/useTaskBackground.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useAssignedMarks } from '#client/interactions/shared/useAssignedMarks.ts'
import { useText } from '#client/tasks/my-tasks/copy.ts'
import { preloadTaskDetail, taskAddress } from '#client/tasks/shared/openTask.ts'
import { useTaskPlaces } from '#client/tasks/shared/useTaskPlaces.ts'
import { useNotPutAway } from '#client/ui/destination/useNotPutAway.ts'
import { useWorkOverview } from '#client/ui/frame/useWorkOverview.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { WidgetContent } from '#client/ui/widgets/WidgetContent.tsx'
import { WidgetCount } from '#client/ui/widgets/WidgetCount.tsx'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'
import { WidgetRow } from '#client/ui/widgets/WidgetRow.tsx'
import { addDays, toDayKey } from '#common/core/days.ts'
import type { Condition } from '#common/core/search.ts'
import { assignedFields } from '#common/interactions/work/assignedTo.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'
import { taskDueDateKey } from '#common/tasks/taskVocabulary.ts'

/** The open tasks of whoever these marks stand for, as far as they are due on certain days. */
function useOpenTasks(marks: readonly string[], due: Condition<'due_date'>, limit: number) {
  return useRecords('Task', {
    query: { is_completed: false },
    where: [
      due,
      { field: ['created_by', ...assignedFields], texts: [...marks] },
      { field: 'is_archived', texts: ['true'], isNot: true },
      ...useNotPutAway(),
    ],
    sort: 'due_date',
    projection: 'task_list',
    limit,
  })
}

/** So many rows for each group: one after the other takes another one, until there is no room or nothing left. */
function shareRows(groups: readonly { length: number }[], rows: number) {
  const shares = groups.map(() => 0)
  for (let round = 0; round < rows; round++)
    for (const [at, { length }] of groups.entries())
      if (round < length && shares.reduce((sum, share) => sum + share, 0) < rows) shares[at]!++
  return shares
}

/** What is late, what is due, and what comes: a little of each. */
export default function TasksWidget({ rows }: WidgetProps) {
  const t = useText()
  const today = useToday()
  const dayLabel = useDayLabel()
  const background = useTaskBackground()
  const { placeOf } = useTaskPlaces()
  const { overview } = useWorkOverview()
  const marks = useAssignedMarks(useAuth().user?.email.toLowerCase() ?? '')
  const between = (...texts: string[]): Condition<'due_date'> => ({ field: 'due_date', texts, isRange: true })
  const buckets = [
    { id: 'overdue', name: t('Overdue'), read: useOpenTasks(marks, between('', addDays(today, -1)), rows) },
    { id: 'today', name: t('Today'), read: useOpenTasks(marks, between(today, today), rows) },
    { id: 'upcoming', name: t('Upcoming'), read: useOpenTasks(marks, between(addDays(today, 1), ''), rows) },
    { id: 'unscheduled', name: t('Unscheduled'), read: useOpenTasks(marks, { field: 'due_date', texts: [''] }, rows) },
  ]
  const reads = buckets.map(({ read }) => read)
  const read = {
    isLoading: reads.some(({ isLoading }) => isLoading),
    error: reads.find(({ error }) => error)?.error,
    reload: () => reads.forEach(({ reload }) => reload()),
  }
  const filled = buckets.filter(({ read }) => read.records.length).slice(0, rows)
  const shares = shareRows(
    filled.map(({ read }) => read.records),
    rows,
  )
  if (!filled.length && !read.isLoading && !read.error)
    return (
      <p className="widget-note">
        <span className="flex-1">{t('Nothing to do.')}</span>
        <Button variant="outline" size="sm" asChild>
          <Link to={createPageUrl('MyTasks')}>{t('View tasks')}</Link>
        </Button>
      </p>
    )
  return (
    <WidgetContent from={read} isFilled={filled.length > 0} empty="">
      <WidgetCount value={overview?.stats.total ?? 0} />
      {filled.map(({ id, name, read }, at) => {
        const shown = read.records.slice(0, shares[at])
        return (
          <section key={id} aria-label={name} className="widget-group" data-late={id === 'overdue'}>
            <h3>{name}</h3>
            <ul>
              {shown.map(task => {
                const day = taskDueDateKey(task, toDayKey)
                return (
                  <li key={task.id}>
                    <WidgetRow
                      to={taskAddress(task.id)}
                      state={{ taskModalBackground: background }}
                      onPointerEnter={preloadTaskDetail}
                      mark={<StatusProgressCircle status={findStatusOption(placeOf(task).statuses, task)} />}
                      title={task.title}
                      detail={day && dayLabel(day, today)}
                    />
                  </li>
                )
              })}
            </ul>
          </section>
        )
      })}
    </WidgetContent>
  )
}
