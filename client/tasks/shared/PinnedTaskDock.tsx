import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { SidebarRow, SidebarRowLabel } from '#client/shell/shared/SidebarRow.tsx'
import { SidebarSection } from '#client/shell/shared/SidebarSection.tsx'
import { useText } from '#client/tasks/links/copy.ts'
import { preloadTaskDetail, taskAddress } from '#client/tasks/shared/openTask.ts'
import { usePinnedTasks } from '#client/tasks/shared/pinnedTasks.ts'
import { usePersonalWorkflow } from '#client/tasks/shared/usePersonalWorkflow.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { RiridaPinOff } from '#client/ui/icons/RiridaPinOff.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { createTaskStatusResolver } from '#common/tasks/taskStatusState.ts'

/** The tasks that somebody has pinned, at hand on every page. */
export function PinnedTaskDock({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  const { pinned, setTaskPinned } = usePinnedTasks(workspaceId)
  const ids = pinned.map(({ id }) => id)
  const search = ids.length ? { query: { id: ids }, projection: 'task_list', limit: ids.length } : null
  const { records, isLoading, error } = useRecords('Task', search, { workspaceId })
  const { spaces } = usePlaces(workspaceId)
  const { workflow } = usePersonalWorkflow({ workspaceId, isWanted: records.some(task => task.personal_list) })
  const statusOf = createTaskStatusResolver({ spaces, personalStatuses: workflow?.statuses })

  // One that was deleted, or is no longer open to the person, is not shown, and is there again if it comes back.
  const tasks = pinned.flatMap(task => records.find(({ id }) => id === task.id) ?? (isLoading || error ? task : []))
  if (!tasks.length) return
  return (
    <SidebarSection name="pinned-tasks" label={t('Pinned')}>
      {tasks.map(task => {
        const title = task.title || t('Untitled task')
        return (
          <SidebarRow
            key={task.id}
            tools={
              <RiridaIconButton label={t('Unpin {0}', title)} onClick={() => setTaskPinned(task, false)}>
                <RiridaPinOff size={14} />
              </RiridaIconButton>
            }
          >
            <Link to={taskAddress(task.id)} onPointerEnter={preloadTaskDetail} onFocus={preloadTaskDetail}>
              <StatusProgressCircle status={statusOf(task)} size={16} aria-hidden />
              <SidebarRowLabel>{title}</SidebarRowLabel>
            </Link>
          </SidebarRow>
        )
      })}
    </SidebarSection>
  )
}
