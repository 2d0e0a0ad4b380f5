import { useState, useSyncExternalStore } from 'react'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'

/** What the server answers about cases, read again when one changes. `read` stays the one that the screen has begun with. */
export function useSupportAnswer<Answer>(read: () => Promise<Answer>, caseId?: string) {
  const [live] = useState(() =>
    createLiveAnswer(read, ({ entity, id }) => entity === 'SupportCase' && (!caseId || !id || id === caseId)),
  )
  return { ...useSyncExternalStore(live.subscribe, live.getSnapshot), reload: live.reload, show: live.show }
}
