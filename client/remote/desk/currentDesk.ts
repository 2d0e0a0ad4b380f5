import { useSyncExternalStore } from 'react'
import type { Desk } from '#client/remote/desk/createDesk.ts'

const listeners = new Set<() => void>()
let current: Desk | undefined

/** The remote session that this tab takes part in, whichever page is open. */
export const currentDesk = {
  get: () => current,
  set(next?: Desk) {
    current = next
    for (const listener of listeners) listener()
  },
  subscribe: (listener: () => void) => {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  },
}

const nothing = () => undefined
const never = () => nothing

export function useCurrentDesk() {
  const desk = useSyncExternalStore(currentDesk.subscribe, currentDesk.get)
  const state = useSyncExternalStore(desk?.subscribe ?? never, desk?.getSnapshot ?? nothing)
  return desk && state && { desk, ...state }
}
export type OpenDesk = NonNullable<ReturnType<typeof useCurrentDesk>>
