import { useState, useSyncExternalStore } from 'react'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'

const kinds = ['Task', 'Comment', 'HiddenComment', 'View']

/** What the server makes of the tasks of a saved view, read again whenever one of them changes. `read` stays the first one. */
export function useViewAnswer<Answer>(read: () => Promise<Answer>, workspaceId: string | null | undefined) {
  const concerns = (change: EntityChangeEvent) =>
    kinds.includes(change.entity) && (change.workspaceId ?? workspaceId) === workspaceId
  const [{ subscribe, getSnapshot, reload }] = useState(() => createLiveAnswer(read, concerns))
  return { ...useSyncExternalStore(subscribe, getSnapshot), reload }
}
