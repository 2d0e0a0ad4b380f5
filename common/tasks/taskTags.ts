import { normalizeHexColor } from '#common/core/hexColor.ts'

// Tasks hold the names of their tags, and a list of tags says which colour a name has. Names that differ only in capitals
// or blanks are the same tag.

export interface TaskTag {
  id: string
  name: string
  color: string | null
}

export const DEFAULT_TAG_COLOR = '#64748b'

export const TAG_COLOR_PALETTE = [
  '#5b4bc4',
  '#3156b8',
  '#1479c9',
  '#16877f',
  '#247c58',
  '#a46b12',
  '#b95316',
  '#c92f3f',
  '#b52163',
  '#81409a',
  '#806c60',
  '#5f6368',
  '#8a8d91',
] as const

export const cleanTagName = (name: unknown) => (typeof name === 'string' ? name.trim().replace(/\s+/g, ' ') : '')
export const tagNameKey = (name: unknown) => cleanTagName(name).toLowerCase()

const nameOf = (tag: unknown) => {
  if (!tag || typeof tag !== 'object') return tag
  const { name, display_name, value, label } = tag as Record<string, unknown>
  return name || display_name || value || label
}

function uniqueBy<Item>(items: readonly Item[], keyOf: (item: Item) => string) {
  const seen = new Set([''])
  return items.filter(item => !seen.has(keyOf(item)) && seen.add(keyOf(item)))
}

/** The names of tags, each as it was first written. */
export const uniqueTagNames = (tags: readonly unknown[] | null | undefined) =>
  uniqueBy((tags ?? []).map(nameOf).map(cleanTagName), tagNameKey)

/** A tag as it is kept, or null for what has no name. */
export function normalizeTaskTag(tag: unknown): TaskTag | null {
  const name = cleanTagName(nameOf(tag))
  if (!name || typeof tag !== 'object') return null
  const { id, tag_id, hex_color, color = hex_color ?? DEFAULT_TAG_COLOR } = tag as Record<string, string | null>
  return { id: id || tag_id || tagNameKey(name), name, color: normalizeHexColor(color) }
}

export const normalizeTaskTags = (tags: readonly unknown[] | null | undefined) =>
  uniqueBy(
    (tags ?? []).map(normalizeTaskTag).filter(tag => !!tag),
    ({ name }) => tagNameKey(name),
  )

export const findTagByName = (tags: readonly TaskTag[], name: string) =>
  tags.find(tag => tagNameKey(tag.name) === tagNameKey(name)) ?? null

/** Puts a tag in the place of the one with its id, or at the end, where it replaces one of the same name. */
export function upsertTagRecord(tags: readonly TaskTag[], tag: unknown) {
  const added = normalizeTaskTag(tag)
  if (!added) return [...tags]
  if (tags.some(({ id }) => id === added.id)) return tags.map(each => (each.id === added.id ? added : each))
  return [...tags.filter(({ name }) => tagNameKey(name) !== tagNameKey(added.name)), added]
}

/** A new name that is there already makes one tag of the two. */
export const renameTagName = (names: readonly string[], from: string, to: string) =>
  uniqueTagNames(names.map(name => (tagNameKey(name) === tagNameKey(from) ? to : name)))

export const removeTagName = (names: readonly string[], name: string) =>
  uniqueTagNames(names).filter(each => tagNameKey(each) !== tagNameKey(name))

export function toggleTagName(names: readonly string[], name: string) {
  const rest = removeTagName(names, name)
  const unique = uniqueTagNames(names)
  return rest.length < unique.length ? rest : uniqueTagNames([...unique, name])
}
