import { TagPills } from '#client/tasks/shared/TagPills.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { uniqueTagNames } from '#common/tasks/taskTags.ts'

const MOST_TAGS = 4

/** The first tags of a task beside its name, and how many more there are. */
export function RowTags({ task: { tags, space_id, list_id } }: { task: RecordOf<'Task'> }) {
  const names = uniqueTagNames(tags)
  if (!names.length) return null
  const others = names.slice(MOST_TAGS)
  return (
    <span className="task-row-tags">
      <TagPills value={names.slice(0, MOST_TAGS)} spaceId={space_id} listId={list_id} />
      {others.length > 0 && (
        <Badge variant="secondary" data-tooltip={others.join(', ')}>
          +{others.length}
        </Badge>
      )}
    </span>
  )
}
