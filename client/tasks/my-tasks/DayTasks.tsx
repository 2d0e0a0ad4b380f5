import { Suspense, useMemo, useState } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useTaskPriorityCatalog } from '#client/core/tasks/useTaskPriorities.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import {
  buildTodayGroups,
  isDelegated,
  TODAY_FILTERS,
  TODAY_GROUPS,
  type TodayFilter,
} from '#client/tasks/my-tasks/buildTodayGroups.ts'
import { useText } from '#client/tasks/my-tasks/copy.ts'
import { DayGroups } from '#client/tasks/my-tasks/DayGroups.tsx'
import { MyBoard } from '#client/tasks/my-tasks/layouts.ts'
import { MyCommands } from '#client/tasks/my-tasks/MyCommands.tsx'
import type { MyTasksView } from '#client/tasks/my-tasks/tabs.ts'
import { useDueTasks } from '#client/tasks/my-tasks/useDueTasks.ts'
import { useParentCaptions } from '#client/tasks/my-tasks/useParentCaptions.ts'
import { NoMatchingTasks } from '#client/tasks/NoMatchingTasks.tsx'
import { TodayPlanner } from '#client/tasks/planner/TodayPlanner.tsx'
import { countByStatus } from '#client/tasks/shared/countByStatus.ts'
import { useShowClosedTasks } from '#client/tasks/shared/useShowClosedTasks.ts'
import { TaskHead } from '#client/tasks/TaskHead.tsx'
import { TaskTable } from '#client/tasks/TaskTable.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { prioritiesForTask } from '#common/tasks/priorities.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'
import { sortTasks } from '#common/tasks/taskListSorting.ts'

const TableGantt = lazyPage(
  async () => ({ default: (await import('#client/tasks/views/gantt/TableGantt.tsx')).TableGantt }),
  'TableGantt',
)

interface DayTasksProps extends MyTasksView {
  /** The group whose number somebody has followed, or "completed". */
  wanted: string | null
}

/** What somebody has to do, by when it is due. */
export function DayTasks({ wanted, ...view }: DayTasksProps) {
  const { email, preferences, scope, onChange, catalogue, table, onAdd } = view
  const t = useText()
  const { language } = useLanguage()
  const today = useToday()
  const [showsClosed] = useShowClosedTasks()
  const [filters, setFilters] = useState<readonly TodayFilter[]>([wanted === 'completed' ? 'done' : 'todo'])
  const withFinished = showsClosed || filters.join() !== 'todo'
  const { tasks, lastDay, hasMore, loadMore, isLoading, error, reload } = useDueTasks(email, {
    withFinished,
    isWhole: preferences.viewType === 'board',
  })
  const captionOf = useParentCaptions(tasks, table.captionOf)
  const own = useMemo(() => tasks.filter(task => !isDelegated(task, email)), [tasks, email])

  const { statuses, placeOf } = table
  const { viewType, sortField, sortDirection } = preferences
  const priorities = useTaskPriorityCatalog()
  const grouped = useMemo(() => {
    const prioritiesOf = (task: RecordOf<'Task'>) => prioritiesForTask(priorities, task)
    const statusOf = (task: RecordOf<'Task'>) =>
      findStatusOption(placeOf(task).statuses, task) ?? { value: task.status }
    const statusOrder = new Map(statuses.map(({ value }, at) => [value ?? '', at]))
    const order = { field: sortField, direction: sortDirection, statusOrder, prioritiesOf, locale: language }
    const groups = buildTodayGroups(tasks, { filters, email, statusOf, prioritiesOf, now: new Date(`${today}T12:00`) })
    return TODAY_GROUPS.map(group => ({ group, tasks: sortTasks(groups[group], order) }))
  }, [tasks, filters, email, priorities, statuses, placeOf, sortField, sortDirection, language, today])

  if (isLoading || (error && !tasks.length)) return <UnreadRecords error={error} reload={reload} />

  const isWhole = { today: true, overdue: true, next: !lastDay, unscheduled: !hasMore, closed: !hasMore }
  /** Only whoever sees all that is to do can be told that there is nothing. */
  const isCertain = !error && (!filters.length || filters.includes('todo'))
  const inGroups = grouped
    .filter(({ group }) => group !== 'closed' || showsClosed)
    .map(each => ({ ...each, isWhole: isWhole[each.group] }))
    .filter(({ tasks, isWhole }) => isCertain || tasks.length || !isWhole)
  // The number that has led here counts all that is done, on whichever day it was due.
  const completed =
    wanted === 'completed' && filters.join() === 'done'
      ? tasks
          .filter(task => task.is_completed)
          .toSorted((one, other) => other.updated_date.localeCompare(one.updated_date))
      : []
  const groups = completed.length ? [{ group: 'completed' as const, tasks: completed, isWhole: !hasMore }] : inGroups
  const visible = groups.flatMap(({ tasks }) => tasks)
  const columns = countByStatus(statuses, visible)
  const filterNames: Record<TodayFilter, string> = {
    todo: t('To do'),
    done: t('Finished'),
    delegated: t('Delegated'),
  }
  return (
    <>
      {error && <Notice onRetry={reload}>{t('Some tasks may be missing here.')}</Notice>}
      <TodayPlanner tasks={own} />
      <MyCommands
        {...{ preferences, scope, onChange, catalogue }}
        download={{ name: t('Today'), place: {}, search: { query: { id: visible.map(({ id }) => id) } } }}
        counted={columns}
        filters={
          <fieldset aria-label={t('What shows of the day')} className="task-commands-filters">
            {TODAY_FILTERS.map(filter => {
              const isChosen = filters.includes(filter)
              const others = filters.filter(each => each !== filter)
              return (
                <Chip
                  key={filter}
                  aria-pressed={isChosen}
                  onClick={() => setFilters(isChosen ? others : [...others, filter])}
                >
                  {filterNames[filter]}
                </Chip>
              )
            })}
          </fieldset>
        }
      />
      {!tasks.length ? (
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={t('Nothing waits for you.')}
          description={t('What is given to you, or made by you, stands here by its day.')}
        />
      ) : !groups.length ? (
        <NoMatchingTasks />
      ) : (
        <TaskTable {...table} captionOf={captionOf} namesStatuses>
          {viewType === 'board' ? (
            <Suspense>
              <MyBoard listId="" newest={visible} columns={columns} onAdd={onAdd} />
            </Suspense>
          ) : viewType === 'gantt' ? (
            <Suspense>
              <TableGantt tasks={visible} showsSubtasks={preferences.showSubtasks} onNearEnd={loadMore} />
            </Suspense>
          ) : (
            <>
              {preferences.showColumns && <TaskHead catalogue={catalogue} onChange={onChange} />}
              <DayGroups {...view} {...{ groups, wanted, loadMore }} />
            </>
          )}
        </TaskTable>
      )}
      {hasMore && (
        <Button variant="ghost" size="sm" className="flex-none self-start" onClick={loadMore}>
          {t('Load more tasks')}
        </Button>
      )}
    </>
  )
}
