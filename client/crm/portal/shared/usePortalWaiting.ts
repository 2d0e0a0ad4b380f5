import { useLayoutEffect, useSyncExternalStore } from 'react'
import { createListeners } from '#client/core/createListeners.ts'

const waiting = new Set<object>()
const listeners = createListeners()

/** Call this in a part of the page that has not been answered yet: until then nobody can say that there is nothing. */
export function usePortalWaiting(isWaiting: boolean) {
  // Before the browser draws: what comes and goes on the way shows to nobody.
  useLayoutEffect(() => {
    if (!isWaiting) return
    const part = {}
    waiting.add(part)
    listeners.tell()
    return () => {
      waiting.delete(part)
      listeners.tell()
    }
  }, [isWaiting])
}

export const useIsPortalWaiting = () => useSyncExternalStore(listeners.subscribe, () => waiting.size > 0)
