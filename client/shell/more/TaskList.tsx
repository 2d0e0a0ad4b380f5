/*
 * Merges two task queries into one list, starred tasks first, while a third query only counts the
 * closed ones for the chip. All three share the same `where`, and rows appear only when none of
 * them is still loading. Further pages come from the main query alone.
 */
import { useRecords } from '#client/core/data/useRecords.ts'
import { useFavorites } from '#client/core/device/useFavorites.ts'
import { useStatusWorkflows } from '#client/core/tasks/useStatusWorkflows.ts'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useText } from '#client/shell/more/copy.ts'
import { ListStatus } from '#client/shell/more/ListStatus.tsx'
import { MoreRow } from '#client/shell/more/MoreRow.tsx'
import { taskPath } from '#client/shell/shared/searchResultPath.ts'
import { ClosedTasksChip } from '#client/tasks/shared/ClosedTasksChip.tsx'
import { useShowClosedTasks } from '#client/tasks/shared/useShowClosedTasks.ts'
import { useListNames } from '#client/ui/destination/useListNames.ts'
import { useNotPutAway } from '#client/ui/destination/useNotPutAway.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { createTaskStatusResolver } from '#common/tasks/taskStatusState.ts'

/**
 * Shared by the three queries, so that starred and other tasks arrive in the same order and shape.
 */
const latest = { sort: '-updated_date', projection: 'task_list', limit: 100 } as const

/** The tasks of the open workspace: those with a star, and then the latest change first. */
export function TaskList() {
  const t = useText()
  const ageLabel = useAgeLabel()
  const [showsClosed] = useShowClosedTasks()
  const where = useNotPutAway()
  // Unless closed tasks are switched on, the query asks for open ones only. The starred query
  // builds on this too, so a star does not bring back a closed task.
  const query = { is_archived: false, ...(!showsClosed && { is_closed: false }) }
  const tasks = useRecords('Task', { query, where, ...latest })
  const onlyClosed = { is_archived: false, is_closed: true }
  // Only the counts are used, so one record will do; `limit` has to follow the spread to override
  // its 100.
  const finished = useRecords('Task', { query: onlyClosed, where, countBy: 'is_closed', ...latest, limit: 1 })
  // Stays undefined until counts are there, which keeps "not known" apart from 0. Counts without a
  // `true` group mean 0.
  const closed = finished.counts && (finished.counts.true ?? 0)
  // The workspace id is part of the key, so each workspace has its own stars.
  const { favorites, isFavorite } = useFavorites(`tasks:${useShellContext()?.workspace?.id}`)
  const withStar = { query: { ...query, id: [...favorites] }, where, ...latest }
  // Without stars there are no ids to ask for, so null takes the place of a query.
  const starred = useRecords('Task', favorites.length ? withStar : null, { isWhole: true })
  // All come at once: nothing moves down for what comes first.
  const isLoading = tasks.isLoading || starred.isLoading || finished.isLoading
  // A starred task can be in both results, so it is taken out of the second: starred [B] and tasks
  // [A, B, C] give B, A, C. Otherwise B would appear twice, with the same React key.
  const shown = isLoading ? [] : [...starred.records, ...tasks.records.filter(({ id }) => !isFavorite(id))]
  const listNames = useListNames()
  const statusOf = createTaskStatusResolver(useStatusWorkflows())
  return (
    <>
      <ClosedTasksChip count={closed} className="justify-self-start" />
      <ListStatus {...tasks} isLoading={isLoading} empty={t('There is no task yet')}>
        {shown.map(task => (
          <MoreRow
            key={task.id}
            to={taskPath({ task_id: task.id, list_id: task.list_id })}
            icon={<StatusProgressCircle status={statusOf(task)} size={20} />}
            title={task.title}
            detail={listNames.get(task.list_id ?? '')}
            end={
              <>
                {isFavorite(task.id) && <RiridaStar size={13} className="me-xs inline fill-current align-[-1px]" />}
                {ageLabel(task.updated_date)}
              </>
            }
          />
        ))}
      </ListStatus>
      {tasks.hasMore && (
        <Button variant="outline" onClick={tasks.loadMore}>
          {t('Show more')}
        </Button>
      )}
    </>
  )
}
