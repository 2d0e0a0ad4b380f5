import { useSyncExternalStore } from 'react'

/**
 * For what opens over any page, from anywhere: `export const [openShare, useShare] = createOpener<Share>()`. Calling the first
 * opens it, in place of what was open before, and null closes it. What shows it asks the second what is open.
 */
export function createOpener<Opened>() {
  let opened: Opened | null = null
  const listeners = new Set<() => void>()
  function open(next: Opened | null) {
    opened = next
    for (const listener of listeners) listener()
  }
  function subscribe(listener: () => void) {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  }
  return [open, () => useSyncExternalStore(subscribe, () => opened)] as const
}
