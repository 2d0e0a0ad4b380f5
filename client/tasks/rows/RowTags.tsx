import { fitTags } from '#client/tasks/rows/fitColumns.ts'
import { TagPills } from '#client/tasks/shared/TagPills.tsx'
import { useTaskTable } from '#client/tasks/shared/TaskTable.tsx'
import { MoreCount } from '#client/ui/kit/MoreCount.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { uniqueTagNames } from '#common/tasks/taskTags.ts'

/** The first tags of a task beside its name, and how many more there are. */
export function RowTags({ task }: { task: RecordOf<'Task'> }) {
  const { title, tags, space_id, list_id, subtask_count, blocker_count } = task
  const { nameWidth } = useTaskTable()
  const names = uniqueTagNames(tags)
  if (!names.length) return null
  const others = (subtask_count ? 32 : 0) + (blocker_count ? 80 : 0) // what else stands beside the name, in pixels
  const fitting = fitTags(names, title, nameWidth - others)
  const hidden = names.slice(fitting.length)
  return (
    <span className="task-row-tags">
      <TagPills value={fitting} spaceId={space_id} listId={list_id} />
      <MoreCount count={hidden.length} data-tooltip={hidden.join(', ')} />
    </span>
  )
}
