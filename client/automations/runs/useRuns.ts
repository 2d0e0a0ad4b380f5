import { useState, useSyncExternalStore } from 'react'
import { listAutomationRuns } from '#client/automations/runs/data.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'

/** The newest runs of a rule, read again whenever something happens in one. */
export function useRuns(rule_id: string) {
  const [live] = useState(() =>
    createLiveAnswer(
      () => listAutomationRuns({ rule_id, __fresh: true }),
      ({ entity, id }) => entity === 'AutomationRun' && (!id || id.startsWith(rule_id)),
    ),
  )
  return { ...useSyncExternalStore(live.subscribe, live.getSnapshot), reload: live.reload }
}
