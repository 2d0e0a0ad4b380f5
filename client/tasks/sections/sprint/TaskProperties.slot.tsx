import { SprintSelect } from '#client/sprints/shared/SprintSelect.tsx'
import { useSprintUse } from '#client/sprints/shared/useSprintUse.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { TaskProperty } from '#client/tasks/detail/TaskProperty.tsx'
import { useText } from '#client/tasks/sections/sprint/copy.ts'

/** The sprint that an open task is planned for. What lies in another task goes along with that. */
export default function TaskSprint() {
  const t = useText()
  const { task, capabilities, saveTaskPatch } = useTaskDetail()
  const { hasSprints } = useSprintUse(task)
  if (!task.sprint_id && (!hasSprints || task.parent_task_id)) return null
  return (
    <TaskProperty label={t('Sprint')}>
      <SprintSelect
        isInPlace
        workspaceId={task.workspace_id ?? undefined}
        spaceId={task.space_id}
        value={task.sprint_id}
        onChange={sprint => void saveTaskPatch({ sprint_id: sprint?.id ?? null })}
        disabled={!capabilities.canEdit}
      />
      {task.sprint_date_warning && (
        <span className="type-caption text-warning">{t('Its dates lie outside the sprint.')}</span>
      )}
    </TaskProperty>
  )
}
