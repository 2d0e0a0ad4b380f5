import { useSyncExternalStore } from 'react'
import { createListeners } from '#client/core/createListeners.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { tabStorage } from '#client/core/session/deviceStorage.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'

export interface OwnSession {
  id: string
  /** The host gives it to whoever is to see their screen. */
  code?: string
}

const KEY = 'ririda-remote-desk-session'
const listeners = createListeners()
let stored = readStored()

/** With the account that takes part: a tab can be loaded anew for somebody else. */
function readStored() {
  try {
    return (JSON.parse(tabStorage.get(KEY) ?? 'null') as { own: OwnSession; account: string } | null) ?? undefined
  } catch {
    return undefined // as good as none
  }
}

/** The remote session of this tab. It goes on while people open other pages, and after a reload. */
export const ownSession = {
  get: () => (stored?.account === getAccountId() ? stored.own : undefined),
  set(own?: OwnSession) {
    if (own?.id === ownSession.get()?.id) return
    stored = own && { own, account: getAccountId() }
    if (stored) tabStorage.set(KEY, JSON.stringify(stored))
    else tabStorage.remove(KEY)
    listeners.tell()
  },
  subscribe: listeners.subscribe,
}
// Whoever is only to sign in again goes on with it.
registerAccountCleanup(({ mayReturn }) => {
  if (mayReturn) return
  stored = undefined
  tabStorage.remove(KEY)
  listeners.tell()
})

export const useOwnSession = () => useSyncExternalStore(ownSession.subscribe, ownSession.get)
