import { useText } from '#client/tasks/detail/copy.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { TagPills } from '#client/tasks/shared/TagPills.tsx'
import { TaskTagPicker } from '#client/tasks/TaskTagPicker.tsx'
import { uniqueTagNames } from '#common/tasks/taskTags.ts'

/** The tags of the task by their names. */
export function TaskLabels() {
  const t = useText()
  const { task, capabilities, saveTaskPatch } = useTaskDetail()
  const place = { spaceId: task.space_id, listId: task.list_id }
  const shown = <TagPills value={task.tags} {...place} />
  if (!capabilities.canEdit) return shown
  return (
    <TaskTagPicker value={task.tags} {...place} onChange={tags => saveTaskPatch({ tags })}>
      <button type="button" className="task-property-value task-property-tags">
        <span className="sr-only">{t('Tags')}: </span>
        {uniqueTagNames(task.tags).length ? shown : <span className="text-muted">–</span>}
      </button>
    </TaskTagPicker>
  )
}
