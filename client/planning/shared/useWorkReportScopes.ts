import { useState, useSyncExternalStore } from 'react'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { getWorkReportScopes } from '#client/planning/data.ts'

/** These may change what somebody can report on. */
const concerns = ({ entity }: EntityChangeEvent) =>
  ['Team', 'WorkspaceMembership', 'EntityAccess', 'Space', 'List'].includes(entity)

/** On whose work, and on which places, the person may report. */
export function useWorkReportScopes() {
  const [{ subscribe, getSnapshot, reload }] = useState(() => createLiveAnswer(() => getWorkReportScopes({}), concerns))
  return { ...useSyncExternalStore(subscribe, getSnapshot), reload }
}
