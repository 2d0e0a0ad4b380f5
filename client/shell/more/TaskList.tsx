import { useRecords } from '#client/core/data/useRecords.ts'
import { useFavorites } from '#client/core/device/useFavorites.ts'
import { useStatusWorkflows } from '#client/core/tasks/useStatusWorkflows.ts'
import { useTasksById } from '#client/core/tasks/useTasksById.ts'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useText } from '#client/shell/more/copy.ts'
import { ListStatus } from '#client/shell/more/ListStatus.tsx'
import { MoreRow } from '#client/shell/more/MoreRow.tsx'
import { taskPath } from '#client/shell/shared/searchResultPath.ts'
import { ClosedTasksChip } from '#client/tasks/shared/ClosedTasksChip.tsx'
import { useShowClosedTasks } from '#client/tasks/shared/useShowClosedTasks.ts'
import { useListNames } from '#client/ui/destination/useListNames.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { createTaskStatusResolver } from '#common/tasks/taskStatusState.ts'

const onlyClosed = { query: { is_closed: true }, countBy: 'is_closed', projection: 'task_list', limit: 1 } as const

/** The tasks of the open workspace: those with a star, and then the latest change first. */
export function TaskList() {
  const t = useText()
  const ageLabel = useAgeLabel()
  const [showsClosed] = useShowClosedTasks()
  const query = showsClosed ? {} : { is_closed: false }
  const tasks = useRecords('Task', { query, sort: '-updated_date', projection: 'task_list', limit: 100 })
  const finished = useRecords('Task', onlyClosed)
  const closed = finished.counts && (finished.counts.true ?? 0)
  const { favorites, isFavorite } = useFavorites(`tasks:${useShellContext()?.workspace?.id}`)
  const starred = useTasksById(favorites)
  // All come at once: nothing moves down for what comes first.
  const isLoading = tasks.isLoading || starred.isLoading || finished.isLoading
  const first = starred.records.filter(task => showsClosed || !task.is_closed)
  const shown = isLoading ? [] : [...first, ...tasks.records.filter(({ id }) => !isFavorite(id))]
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
