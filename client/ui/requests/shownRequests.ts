import { useEffect } from 'react'
import { createListeners } from '#client/core/createListeners.ts'

const shown = new Map<symbol, string>()
const listeners = createListeners()

/** The open requests that a screen shows by itself. All others appear among the notices. */
export const shownRequests = { subscribe: listeners.subscribe, has: (key: string) => [...shown.values()].includes(key) }

export function useShownRequest(key: string | undefined) {
  useEffect(() => {
    if (!key) return
    const place = Symbol(key)
    shown.set(place, key)
    listeners.tell()
    return () => {
      shown.delete(place)
      listeners.tell()
    }
  }, [key])
}
