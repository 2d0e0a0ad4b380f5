import { useSyncExternalStore } from 'react'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'

/**
 * Whether changes of tasks wait for the connection, and where: on the device, or only in the open page if the device takes
 * no more. One that is just being sent does not count.
 */
export const useUnsentTaskEdits = () => useSyncExternalStore(subscribeToTaskEdits, findUnsent)

function findUnsent() {
  const unsent = taskEditStore.pending().filter(({ state, error }) => state === 'PENDING' && error)
  return unsent.length > 0 && (unsent.every(({ durable }) => durable) ? 'device' : 'page')
}

export function subscribeToTaskEdits(listener: () => void) {
  window.addEventListener('ririda:task-edits-changed', listener)
  return () => window.removeEventListener('ririda:task-edits-changed', listener)
}
