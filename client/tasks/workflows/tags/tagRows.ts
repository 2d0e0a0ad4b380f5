import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { DEFAULT_TAG_COLOR, normalizeTaskTags, tagNameKey, type TaskTag } from '#common/tasks/taskTags.ts'

export const newTag = (name: string): TaskTag => ({ id: newClientRequestId('tag'), name, color: DEFAULT_TAG_COLOR })

/** The tags as they can be stored, or null if one has no name, a name that is too long, or that of another. */
export function validateTags(tags: readonly TaskTag[]) {
  const clean = normalizeTaskTags(tags)
  return clean.length === tags.length && clean.every(({ name }) => name.length <= 64) ? clean : null
}

/** Two lists of tags with the same signature are the same to people. */
export const tagListSignature = (tags: readonly TaskTag[]) =>
  JSON.stringify(tags.map(({ name, color }) => [name, color]))

/** Those of which nothing is left: neither under another name, nor another one of the same name. */
export const removedTags = (before: readonly TaskTag[], after: readonly TaskTag[]) =>
  before.filter(tag => !after.some(({ id, name }) => id === tag.id || tagNameKey(name) === tagNameKey(tag.name)))
