import { useState, useSyncExternalStore } from 'react'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'

/** What the server answers while a screen is open. `read` stays the one that the screen has begun with. */
export function useAnswer<Answer>(
  read: () => Promise<Answer>,
  concerns: (change: EntityChangeEvent) => boolean = () => false,
) {
  const [{ subscribe, getSnapshot, reload, show }] = useState(() => createLiveAnswer(read, concerns))
  return { ...useSyncExternalStore(subscribe, getSnapshot), reload, show }
}
