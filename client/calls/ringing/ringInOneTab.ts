import { playTone } from '#client/calls/ringing/playTone.ts'

/**
 * A call shows in every tab, and rings in one: several at once would be out of step, and as loud as there are tabs. Nobody
 * hears one that they have not touched yet, so those leave it to the others. Answers how to stop.
 */
export function ringInOneTab(tone: Parameters<typeof playTone>[0]) {
  if (!navigator.locks || !navigator.userActivation?.hasBeenActive) return playTone(tone)
  const ringing = new AbortController()
  const { signal } = ringing
  const ring = () =>
    new Promise<void>(resolve => {
      const stop = playTone(tone)
      signal.addEventListener('abort', () => {
        stop()
        resolve()
      })
    })
  navigator.locks.request('ririda:ringing', { signal }, ring).catch(() => {}) // it has stopped while another tab rang
  return () => ringing.abort()
}
