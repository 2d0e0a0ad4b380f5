import { Link } from 'react-router'
import { useFavorites } from '#client/core/device/useFavorites.ts'
import { useStatusWorkflows } from '#client/core/tasks/useStatusWorkflows.ts'
import { useTasksById } from '#client/core/tasks/useTasksById.ts'
import { useText } from '#client/tasks/links/copy.ts'
import { preloadTaskDetail, taskAddress } from '#client/tasks/shared/openTask.ts'
import { type PinnedTask, usePinnedTasks } from '#client/tasks/shared/pinnedTasks.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaPinOff } from '#client/ui/icons/RiridaPinOff.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { SkeletonBar } from '#client/ui/loaders/SkeletonBar.tsx'
import { SidebarRow, SidebarRowLabel } from '#client/ui/sidebar/SidebarRow.tsx'
import { SidebarSection } from '#client/ui/sidebar/SidebarSection.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { createTaskStatusResolver } from '#common/tasks/taskStatusState.ts'

/** The tasks that somebody has pinned, at hand on every page. */
export function PinnedTaskDock({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  const { pinned, setTaskPinned } = usePinnedTasks(workspaceId)
  return (
    <Shortcuts
      name="pinned-tasks"
      label={t('Pinned')}
      workspaceId={workspaceId}
      kept={pinned}
      icon={RiridaPinOff}
      removeLabel={title => t('Unpin {0}', title)}
      remove={task => setTaskPinned(task, false)}
    />
  )
}

/** Those that have got a star. */
export function FavoriteTasks({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  const { favorites, toggleFavorite } = useFavorites(`tasks:${workspaceId}`)
  return (
    <Shortcuts
      name="favorite-tasks"
      label={t('Favorites')}
      workspaceId={workspaceId}
      kept={favorites.map(id => ({ id }))}
      icon={RiridaStar}
      removeLabel={title => t('Remove {0} from favorites', title)}
      remove={({ id }) => toggleFavorite(id)}
    />
  )
}

type Kept = Pick<PinnedTask, 'id'> & Partial<PinnedTask & Pick<RecordOf<'Task'>, 'task_code' | 'list_id'>>

interface ShortcutsProps {
  name: string
  label: string
  workspaceId: string
  /** What the device knows of them. */
  kept: readonly Kept[]
  icon: RiridaIcon
  removeLabel: (title: string) => string
  remove: (task: { id: string; title: string }) => void
}

function Shortcuts({ name, label, workspaceId, kept, icon: Icon, removeLabel, remove }: ShortcutsProps) {
  const t = useText()
  const { records, isLoading, error } = useTasksById(
    kept.map(({ id }) => id),
    workspaceId,
  )
  const { lists } = usePlaces(workspaceId)
  const statusOf = createTaskStatusResolver(useStatusWorkflows(workspaceId))

  // One that was deleted, or is no longer open to the person, is not shown, and is there again if it comes back.
  const tasks = kept.flatMap<Kept>(task => records.find(({ id }) => id === task.id) ?? (isLoading || error ? task : []))
  if (!tasks.length) return
  return (
    <SidebarSection name={name} label={label}>
      {tasks.map(({ id, title = '', ...task }) => {
        const shown = title || t('Untitled task')
        const list = lists.find(({ id }) => id === task.list_id)?.name
        if (!title && isLoading) return <SkeletonBar key={id} className="mx-sm my-xs" />
        return (
          <SidebarRow
            key={id}
            tools={
              <RiridaIconButton label={removeLabel(shown)} onClick={() => remove({ id, title })}>
                <Icon size={14} />
              </RiridaIconButton>
            }
          >
            <Link
              to={taskAddress(id)}
              data-tooltip={joinFacts([shown, task.task_code, list])}
              onPointerEnter={preloadTaskDetail}
              onFocus={preloadTaskDetail}
            >
              <StatusProgressCircle status={statusOf(task)} size={16} aria-hidden />
              <SidebarRowLabel>{shown}</SidebarRowLabel>
            </Link>
          </SidebarRow>
        )
      })}
    </SidebarSection>
  )
}
