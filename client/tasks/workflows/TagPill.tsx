import { Badge } from '#client/ui/kit/Badge.tsx'
import { DEFAULT_TAG_COLOR, type TaskTag } from '#common/tasks/taskTags.ts'

export function TagPill({ tag: { name, color } }: { tag: Pick<TaskTag, 'name' | 'color'> }) {
  return (
    <Badge variant="secondary">
      <i className="size-[8px] rounded-full" style={{ background: color ?? DEFAULT_TAG_COLOR }} />
      <bdi>{name}</bdi>
    </Badge>
  )
}
