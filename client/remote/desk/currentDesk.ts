import { useSyncExternalStore } from 'react'
import { createListeners } from '#client/core/createListeners.ts'
import type { Desk } from '#client/remote/desk/createDesk.ts'

const listeners = createListeners()
let current: Desk | undefined

/** The remote session that this tab takes part in, whichever page is open. */
export const currentDesk = {
  get: () => current,
  set(next?: Desk) {
    current = next
    listeners.tell()
  },
  subscribe: listeners.subscribe,
}

const nothing = () => undefined
const never = () => nothing

export function useCurrentDesk() {
  const desk = useSyncExternalStore(currentDesk.subscribe, currentDesk.get)
  const state = useSyncExternalStore(desk?.subscribe ?? never, desk?.getSnapshot ?? nothing)
  return desk && state && { desk, ...state }
}
export type OpenDesk = NonNullable<ReturnType<typeof useCurrentDesk>>
