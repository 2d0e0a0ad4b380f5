/** A device that the system has silenced is given back by itself, as a rule. */
const BACK_MS = 2_000

/** One thing that somebody sends: their voice, their picture or their screen. The last wish counts, however many come at once. */
export function createSource({
  capture,
  apply,
  lost,
  isDevice,
}: {
  capture: (deviceId: string, signal: AbortSignal) => Promise<MediaStreamTrack>
  /** Shows and sends another track from now on, or none. */
  apply: (track: MediaStreamTrack | null) => void
  /** The device was taken away, or the person has ended the sharing elsewhere. */
  lost: () => void
  /** A microphone or camera, which a phone takes away for another call. */
  isDevice: boolean
}) {
  let track: MediaStreamTrack | null = null
  let wish = new AbortController()
  let isClosed = false

  function show(next: MediaStreamTrack | null) {
    const before = track
    track = next
    apply(next)
    if (before !== next) before?.stop()
  }

  /** After another call on the phone, a device can stay silent for good though it counts as switched on. */
  function look() {
    const silent = track
    if (document.hidden || !silent?.muted) return
    setTimeout(() => silent === track && silent.muted && !document.hidden && lost(), BACK_MS)
  }
  if (isDevice) document.addEventListener('visibilitychange', look)

  return {
    /** False if another wish has come meanwhile, or the call is over. If the device fails, what was sent before goes on. */
    set: async (isOn: boolean, deviceId = ''): Promise<boolean> => {
      if (isClosed) return false // nobody would switch the device off again
      wish.abort()
      const { signal } = (wish = new AbortController())
      if (!isOn) {
        show(null)
        return true
      }
      const isSame = !deviceId || track?.getSettings().deviceId === deviceId
      if (track?.readyState === 'live' && isSame) return true
      try {
        const next = await capture(deviceId, signal)
        if (signal.aborted) {
          next.stop()
          return false
        }
        next.addEventListener('ended', () => next === track && lost())
        show(next)
        return true
      } catch (error) {
        if (signal.aborted) return false
        throw error
      }
    },
    close: () => {
      isClosed = true
      document.removeEventListener('visibilitychange', look)
      wish.abort()
      track?.stop()
      track = null
    },
  }
}
