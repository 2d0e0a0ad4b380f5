import type { CSSProperties } from 'react'
import { type TagPlace, useTags } from '#client/tasks/workflows/tags/tags.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { DEFAULT_TAG_COLOR, findTagByName, type TaskTag, uniqueTagNames } from '#common/tasks/taskTags.ts'

export const TagPill = ({ tag: { name, color } }: { tag: Pick<TaskTag, 'name' | 'color'> }) => (
  <Badge className="rd-tone-own" style={{ '--tone': color ?? DEFAULT_TAG_COLOR } as CSSProperties}>
    <bdi>{name}</bdi>
  </Badge>
)

interface TagPillsProps extends TagPlace {
  /** The tags of a task. */
  value: readonly unknown[] | null | undefined
}

/** The tags of a task in the colours that its place gives them. */
export function TagPills({ value, ...place }: TagPillsProps) {
  const { tags } = useTags(place)
  return uniqueTagNames(value).map(name => (
    <TagPill key={name} tag={findTagByName(tags, name) ?? { name, color: null }} />
  ))
}
