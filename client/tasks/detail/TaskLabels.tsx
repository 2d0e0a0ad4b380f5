import { useText } from '#client/tasks/detail/copy.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { TagPills } from '#client/tasks/shared/TagPills.tsx'
import { TaskTagPicker } from '#client/tasks/shared/TaskTagPicker.tsx'

/** The tags of the task by their names. */
export function TaskLabels() {
  const t = useText()
  const { task, capabilities, saveTaskPatch } = useTaskDetail()
  const shown = <TagPills value={task.tags} spaceId={task.space_id} />
  if (!capabilities.canEdit) return shown
  return (
    <TaskTagPicker value={task.tags} spaceId={task.space_id} canManageTags onChange={tags => saveTaskPatch({ tags })}>
      <button type="button" aria-label={t('Labels')} className="task-property-value">
        {shown}
      </button>
    </TaskTagPicker>
  )
}
