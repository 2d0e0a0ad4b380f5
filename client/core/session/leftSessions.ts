import { request } from '#client/core/http/httpClient.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { challengeOf } from '#client/core/session/proofKey.ts'

const PREFIX = 'ririda:session-to-end:'

/**
 * Somebody has signed out without a connection: the server hears of it later. Until then the device keeps what ends the session
 * and opens nothing.
 */
export const endSessionLater = async (token: string) => deviceStorage.set(PREFIX + (await challengeOf(token)), 'true')

/** Ends the sessions that were left so, if the server can be reached. */
export async function endLeftSessions() {
  for (const name of deviceStorage.keys().filter(name => name.startsWith(PREFIX))) {
    try {
      const key = name.slice(PREFIX.length)
      await request('POST', '/auth/sessions/end', { key }, undefined, { withoutSession: true })
      deviceStorage.remove(name)
    } catch {
      return // at the next start, or when the connection returns
    }
  }
}
