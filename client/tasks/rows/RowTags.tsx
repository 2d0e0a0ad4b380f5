import { fitTags } from '#client/tasks/rows/fitColumns.ts'
import { TagPills } from '#client/tasks/shared/TagPills.tsx'
import { useTaskTable } from '#client/tasks/TaskTable.tsx'
import { MoreCount } from '#client/ui/kit/MoreCount.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { uniqueTagNames } from '#common/tasks/taskTags.ts'

/** What the tools of the row take beside the name and its tags, in pixels. */
const TOOLS = 80

/** The first tags of a task beside its name, and how many more there are. */
export function RowTags({ task }: { task: RecordOf<'Task'> }) {
  const { title, tags, space_id, list_id, blocker_count } = task
  const { nameWidth } = useTaskTable()
  const names = uniqueTagNames(tags)
  if (!names.length) return null
  // The number of subtasks makes room for the tools.
  const others = TOOLS + (blocker_count ? 80 : 0)
  const fitting = fitTags(names, title, nameWidth - others)
  const hidden = names.slice(fitting.length)
  return (
    <span className="task-row-tags">
      <TagPills value={fitting} spaceId={space_id} listId={list_id} />
      <MoreCount count={hidden.length} data-tooltip={hidden.join(', ')} />
    </span>
  )
}
