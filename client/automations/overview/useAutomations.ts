import { useState, useSyncExternalStore } from 'react'
import { listAutomationRules } from '#client/automations/overview/data.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'

const kinds = new Set(['AutomationRule', 'AutomationRun', 'AutomationPack'])

/** What the server says about rules and their runs, kept up to date. `read` stays the one that the screen has begun with. */
export function useAutomationAnswer<Answer>(read: () => Promise<Answer>) {
  const [live] = useState(() => createLiveAnswer(read, ({ entity }) => kinds.has(entity)))
  return { ...useSyncExternalStore(live.subscribe, live.getSnapshot), reload: live.reload }
}

/** All rules that the person looks after. */
export const useAutomations = () => useAutomationAnswer(() => listAutomationRules({ __fresh: true }))
