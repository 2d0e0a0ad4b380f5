import { fitTags } from '#client/tasks/rows/fitColumns.ts'
import { MoreCount } from '#client/tasks/rows/MoreCount.tsx'
import { useTaskTable } from '#client/tasks/rows/TaskTable.tsx'
import { TagPills } from '#client/tasks/shared/TagPills.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { uniqueTagNames } from '#common/tasks/taskTags.ts'

/** The first tags of a task beside its name, and how many more there are. */
export function RowTags({ task: { title, tags, space_id, list_id } }: { task: RecordOf<'Task'> }) {
  const { nameWidth } = useTaskTable()
  const names = uniqueTagNames(tags)
  if (!names.length) return null
  const fitting = fitTags(names, title, nameWidth)
  const others = names.slice(fitting.length)
  return (
    <span className="task-row-tags">
      <TagPills value={fitting} spaceId={space_id} listId={list_id} />
      <MoreCount count={others.length} data-tooltip={others.join(', ')} />
    </span>
  )
}
