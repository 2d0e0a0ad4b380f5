import type { RecordOf } from '#common/core/records.ts'

/** Each space with its lists. Lists from spaces that the person may not see come last, without a space. */
export function listsBySpace(spaces: readonly RecordOf<'Space'>[], lists: readonly RecordOf<'List'>[]) {
  const known = new Set(spaces.map(({ id }) => id))
  const others = lists.filter(({ space_id }) => !known.has(space_id))
  return [
    ...spaces.map(space => ({ space, lists: lists.filter(({ space_id }) => space_id === space.id) })),
    ...(others.length ? [{ space: null, lists: others }] : []),
  ]
}
