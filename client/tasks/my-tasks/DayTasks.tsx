import { Suspense, useMemo, useState } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { UnreadRecords } from '#client/spaces/shared/UnreadRecords.tsx'
import { countStatuses } from '#client/tasks/list/useListStatuses.ts'
import { useShowClosedTasks } from '#client/tasks/list/useShowClosedTasks.ts'
import {
  buildTodayGroups,
  isDelegated,
  TODAY_FILTERS,
  TODAY_GROUPS,
  type TodayFilter,
  type TodayGroup,
} from '#client/tasks/my-tasks/buildTodayGroups.ts'
import { useText } from '#client/tasks/my-tasks/copy.ts'
import { IncompleteNotice } from '#client/tasks/my-tasks/IncompleteNotice.tsx'
import { MyBoard } from '#client/tasks/my-tasks/layouts.ts'
import { MyCommands } from '#client/tasks/my-tasks/MyCommands.tsx'
import type { MyTasksView } from '#client/tasks/my-tasks/tabs.ts'
import { useDueTasks } from '#client/tasks/my-tasks/useDueTasks.ts'
import { TodayPlanner } from '#client/tasks/planner/TodayPlanner.tsx'
import { openTaskCreation } from '#client/tasks/shared/openTaskCreation.ts'
import { TaskGroup } from '#client/tasks/shared/TaskGroup.tsx'
import { TaskHead } from '#client/tasks/shared/TaskHead.tsx'
import { TaskRows } from '#client/tasks/shared/TaskRows.tsx'
import { TaskTable } from '#client/tasks/shared/TaskTable.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import type { Counts } from '#common/core/search.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'
import { sortTasks } from '#common/tasks/taskListSorting.ts'
import { TASK_VIEW_FIELDS } from '#common/tasks/viewPreferences.ts'

const TableGantt = lazyPage(
  async () => ({ default: (await import('#client/tasks/views/gantt/TableGantt.tsx')).TableGantt }),
  'TableGantt',
)

/** The folded groups stand among the statuses that are folded in other tabs. */
const keyOf = (group: TodayGroup) => `due_${group}`

interface DayTasksProps extends MyTasksView {
  /** The group whose number somebody has followed, or "completed": the others are folded then. */
  wanted: string | null
}

/** What somebody has to do, by when it is due. */
export function DayTasks({ email, preferences, scope, onChange, table, onAdd, wanted }: DayTasksProps) {
  const t = useText()
  const { language } = useLanguage()
  const today = useToday()
  const [showsClosed] = useShowClosedTasks()
  const [filters, setFilters] = useState<readonly TodayFilter[]>([wanted === 'completed' ? 'done' : 'todo'])
  const [foldedNow, setFoldedNow] = useState(() =>
    TODAY_GROUPS.some(group => group === wanted)
      ? TODAY_GROUPS.filter(group => group !== wanted).map(keyOf)
      : undefined,
  )
  const folded = foldedNow ?? preferences.collapsedGroups
  const fold = (groups: string[]) => (foldedNow ? setFoldedNow(groups) : onChange({ collapsedGroups: groups }))

  const withFinished = showsClosed || filters.join() !== 'todo'
  const { tasks, lastDay, hasMore, loadMore, isLoading, error, reload } = useDueTasks(email, { withFinished })
  const own = useMemo(() => tasks.filter(task => !isDelegated(task, email)), [tasks, email])
  const { statuses, placeOf } = table
  const { viewType, sortField, sortDirection } = preferences
  const groups = useMemo(() => {
    const statusOf = (task: (typeof tasks)[number]) =>
      findStatusOption(placeOf(task).statuses, task) ?? { value: task.status }
    const statusOrder = new Map(statuses.map(({ value }, at) => [value ?? '', at]))
    const order = { field: sortField, direction: sortDirection, statusOrder, locale: language }
    const groups = buildTodayGroups(tasks, { filters, email, statusOf, now: new Date(`${today}T12:00`) })
    return TODAY_GROUPS.map(group => ({ group, rows: sortTasks(groups[group], order) }))
  }, [tasks, filters, email, statuses, placeOf, sortField, sortDirection, language, today])

  if (isLoading || (error && !tasks.length)) return <UnreadRecords error={error} reload={reload} />

  const filterNames: Record<TodayFilter, string> = {
    todo: t('To do'),
    done: t('Finished'),
    delegated: t('Delegated'),
  }
  const words: Record<TodayGroup, [label: string, hint: string]> = {
    today: [t('Today'), t('Nothing is left for today.')],
    overdue: [t('Overdue'), t('Nothing is late.')],
    next: [t('Next'), t('Nothing is planned after today.')],
    unscheduled: [t('Unscheduled'), t('Every task has a date.')],
    closed: [t('Closed'), t('Nothing is closed.')],
  }
  const isWhole = { today: true, overdue: true, next: !lastDay, unscheduled: !hasMore, closed: !hasMore }
  const shown = groups.filter(({ group }) => group !== 'closed' || showsClosed)
  const visible = shown.flatMap(({ rows }) => rows)
  const counts: Counts = {}
  for (const { status } of visible) counts[status ?? ''] = (counts[status ?? ''] ?? 0) + 1
  const columns = countStatuses(statuses, counts)
  return (
    <>
      {error && <IncompleteNotice reload={reload} />}
      <TodayPlanner tasks={own} />
      <MyCommands
        {...{ preferences, scope, onChange }}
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
      ) : (
        <TaskTable {...table}>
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
              {preferences.showColumns && <TaskHead catalogue={TASK_VIEW_FIELDS} onChange={onChange} />}
              {shown.map(({ group, rows }) => {
                const [label, hint] = words[group]
                const key = keyOf(group)
                const isFolded = folded.includes(key)
                const others = folded.filter(each => each !== key)
                return (
                  <TaskGroup
                    key={group}
                    label={label}
                    title={
                      <span className="my-tasks-group" data-late={group === 'overdue' && rows.length > 0}>
                        {label}
                      </span>
                    }
                    count={`${rows.length.toLocaleString(language)}${isWhole[group] ? '' : '+'}`}
                    isFolded={isFolded}
                    onFold={() => fold(isFolded ? others : [...others, key])}
                    onAdd={
                      onAdd && group === 'today' ? () => openTaskCreation({ values: { due_date: today } }) : undefined
                    }
                  >
                    {isFolded ? null : !rows.length && isWhole[group] ? (
                      !error && <p className="my-tasks-hint">{hint}</p>
                    ) : (
                      <TaskRows tasks={rows} onNearEnd={isWhole[group] ? undefined : loadMore} />
                    )}
                  </TaskGroup>
                )
              })}
              {hasMore && (
                <Button variant="ghost" size="sm" onClick={loadMore}>
                  {t('Load more tasks')}
                </Button>
              )}
            </>
          )}
        </TaskTable>
      )}
    </>
  )
}
