import type { SessionPlugin } from '#client/core/native/shell.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'

export interface TokenStore {
  /** An empty text means that nobody is signed in. */
  get: () => string
  set: (token: string) => Promise<void>
  /** Brings back the session of the last start. Whoever relies on the token waits for this. */
  initialize: () => Promise<void>
}

/** The token in a shell, which keeps it where no other application can read it. */
export function createSecureTokenStore(secure: SessionPlugin): TokenStore {
  let token = ''
  let isSet = false
  let restoring: Promise<void> | undefined
  let written: Promise<void> = Promise.resolve()

  function write(next: string) {
    const writing = written.then(() => secure.setToken({ token: next }))
    written = writing.catch(() => {}) // whoever has asked for it hears of it, and the next one has its turn
    return writing
  }

  async function restore() {
    const stored = (await secure.getToken()).token?.trim()
    if (isSet) return // somebody has signed in or out meanwhile
    const earlier = deviceStorage.get('access_token')?.trim() // from before shells kept it
    token = stored || earlier || ''
    if (!stored && earlier) await write(earlier)
    deviceStorage.remove('access_token')
  }

  return {
    get: () => token,
    set(next) {
      isSet = true
      token = next.trim()
      deviceStorage.remove('access_token')
      return write(token)
    },
    initialize: () =>
      (restoring ??= restore().catch(error => {
        restoring = undefined // the next one tries again
        throw error
      })),
  }
}
