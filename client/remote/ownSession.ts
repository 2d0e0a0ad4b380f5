import { useSyncExternalStore } from 'react'
import { createListeners } from '#client/core/createListeners.ts'
import { tabStorage } from '#client/core/session/deviceStorage.ts'

export interface OwnSession {
  id: string
  /** The host gives it to whoever is to see their screen. */
  code?: string
}

const KEY = 'ririda-remote-desk-session'
const listeners = createListeners()
let own = readStored()

function readStored() {
  try {
    return (JSON.parse(tabStorage.get(KEY) ?? 'null') as OwnSession | null) ?? undefined
  } catch {
    return undefined // as good as none
  }
}

/** The remote session of this tab. It goes on while people open other pages, and after a reload. */
export const ownSession = {
  get: () => own,
  set(next?: OwnSession) {
    if (next?.id === own?.id) return
    own = next
    if (next) tabStorage.set(KEY, JSON.stringify(next))
    else tabStorage.remove(KEY)
    listeners.tell()
  },
  subscribe: listeners.subscribe,
}

export const useOwnSession = () => useSyncExternalStore(ownSession.subscribe, ownSession.get)
