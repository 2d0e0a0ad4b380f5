import { deviceStorage } from '#client/core/session/deviceStorage.ts'

/** `manual` is the order that people have given a folder, and `field:` with an id sorts by a field of the library. */
export type DocumentSort = 'manual' | 'name' | 'modified' | 'size' | `field:${string}`

export interface DocumentViewPreferences {
  sort?: DocumentSort
  isReversed?: boolean
  layout?: 'list' | 'grid'
}

const keyOf = (workspaceId: string, container: string) => `ririda:documents:view:${workspaceId}:${container}`

/** How somebody has arranged a folder for themselves on this device. Where no fields apply, nothing is sorted by one. */
export function readDocumentViewPreferences(workspaceId: string, container: string, hasFields: boolean) {
  let stored: DocumentViewPreferences | null = null
  try {
    stored = JSON.parse(deviceStorage.get(keyOf(workspaceId, container)) ?? 'null')
  } catch {} // then it is as if nothing was stored
  const preferences: DocumentViewPreferences = stored && typeof stored === 'object' ? stored : {}
  const isLost = typeof preferences.sort === 'string' && preferences.sort.startsWith('field:') && !hasFields
  return isLost ? { ...preferences, sort: 'manual' as const } : preferences
}

export const saveDocumentViewPreferences = (
  workspaceId: string,
  container: string,
  preferences: DocumentViewPreferences,
) => deviceStorage.set(keyOf(workspaceId, container), JSON.stringify(preferences))
