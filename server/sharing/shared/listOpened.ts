import type { Followed } from '#server/core/feature.ts'

/** Which of these were private until now. What lies there may be open to more people again. */
export const listOpened = (changes: readonly Followed<'Space' | 'Folder' | 'List' | 'Task'>[]) =>
  changes.flatMap(({ id, action, changed: { is_private } }) =>
    action === 'updated' && is_private?.from && !is_private.to ? id : [],
  )
