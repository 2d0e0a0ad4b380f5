import { useSyncExternalStore } from 'react'
import type { StatusScope } from '#client/tasks/workflows/statusRows.ts'

interface Opened {
  scope: StatusScope
  /** What the space, the folder or the list is called. */
  name: string
}

let opened: Opened | null = null
const listeners = new Set<() => void>()

/** Opens the editor of statuses over any page. Null closes it. */
export function openStatusManager(next: Opened | null) {
  opened = next
  for (const listener of listeners) listener()
}

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export const useOpenedStatusManager = () => useSyncExternalStore(subscribe, () => opened)
