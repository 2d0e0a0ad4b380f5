import type { getIceServers } from '#common/calls/functions.ts'
import type { AnswerOf } from '#common/core/functions.ts'

const WAIT_MS = 3_000
const AGAIN_MS = 30_000

/**
 * Knows by which servers browsers find each other, and asks again before these let nobody through any more. `isReady` comes
 * with the first of them, or without: people in the same network find each other all the same.
 */
export function followIceServers(
  read: () => Promise<AnswerOf<typeof getIceServers>>,
  take: (iceServers: RTCIceServer[]) => void,
) {
  let renewal: ReturnType<typeof setTimeout> | undefined
  let isClosed = false
  async function renew() {
    const answer = await read().catch(() => undefined)
    if (isClosed) return
    if (answer) take(answer.iceServers)
    renewal = setTimeout(() => void renew(), answer ? answer.ttlSeconds * 800 : AGAIN_MS)
  }
  return {
    isReady: Promise.race([renew(), new Promise<void>(resolve => setTimeout(resolve, WAIT_MS))]),
    close() {
      isClosed = true
      clearTimeout(renewal)
    },
  }
}
