import { useState, useSyncExternalStore } from 'react'
import { listAutomationRules } from '#client/automations/overview/data.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'

const kinds = new Set(['AutomationRule', 'AutomationRun', 'AutomationPack'])

/** All rules that the person looks after, kept up to date. */
export function useAutomations() {
  const [live] = useState(() =>
    createLiveAnswer(
      () => listAutomationRules({ __fresh: true }),
      ({ entity }) => kinds.has(entity),
    ),
  )
  return { ...useSyncExternalStore(live.subscribe, live.getSnapshot), reload: live.reload }
}
