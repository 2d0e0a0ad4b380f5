import { useSpaceTags } from '#client/tasks/workflows/tags.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { DEFAULT_TAG_COLOR, findTagByName, type TaskTag, uniqueTagNames } from '#common/tasks/taskTags.ts'

export function TagPill({ tag: { name, color } }: { tag: Pick<TaskTag, 'name' | 'color'> }) {
  return (
    <Badge variant="secondary">
      <i className="size-[8px] rounded-full" style={{ background: color ?? DEFAULT_TAG_COLOR }} />
      <bdi>{name}</bdi>
    </Badge>
  )
}

interface TagPillsProps {
  /** The tags of a task. */
  value: readonly unknown[] | null | undefined
  spaceId: string | null | undefined
}

/** The tags of a task in the colours that its space gives them. */
export function TagPills({ value, spaceId }: TagPillsProps) {
  const tags = useSpaceTags(spaceId)
  return uniqueTagNames(value).map(name => (
    <TagPill key={name} tag={findTagByName(tags, name) ?? { name, color: null }} />
  ))
}
