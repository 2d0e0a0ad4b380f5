import { useSyncExternalStore } from 'react'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'

/** How many changes of tasks wait on this device for the connection. One that is just being sent does not count. */
export const useUnsentTaskEdits = () => useSyncExternalStore(subscribe, countUnsent)

const countUnsent = () => taskEditStore.pending().filter(({ state, error }) => state === 'PENDING' && error).length

function subscribe(listener: () => void) {
  window.addEventListener('ririda:task-edits-changed', listener)
  return () => window.removeEventListener('ririda:task-edits-changed', listener)
}
