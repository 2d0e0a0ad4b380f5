import { useSyncExternalStore } from 'react'
import { followPreferences, readIds, readPreference, writePreference } from '#client/core/device/usePreference.ts'

const KEY = 'ririda:expanded-tasks'
const MOST_KEPT = 200

/** Whether the row of a task shows its subtasks. */
export const useIsTaskExpanded = (id: string) =>
  useSyncExternalStore(followPreferences, () => readPreference(KEY, readIds).includes(id))

export function expandTask(id: string, isExpanded = true) {
  const others = readPreference(KEY, readIds).filter(other => other !== id)
  writePreference(KEY, isExpanded ? [id, ...others].slice(0, MOST_KEPT) : others)
}
