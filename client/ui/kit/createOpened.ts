import { useSyncExternalStore } from 'react'

/**
 * What can be opened over any page, from anywhere: one at a time. `open` takes what the dialog has to know, and null closes
 * it. The feature's `Overlay.slot.tsx` draws what `useOpened` answers.
 */
export function createOpened<What>() {
  let opened: What | null = null
  const listeners = new Set<() => void>()
  const subscribe = (listener: () => void) => {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  }
  return {
    open: (next: What | null) => {
      opened = next
      for (const listener of listeners) listener()
    },
    useOpened: () => useSyncExternalStore(subscribe, () => opened),
  }
}
