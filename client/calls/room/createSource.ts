/** One thing that somebody sends: their voice, their picture or their screen. The last wish counts, however many come at once. */
export function createSource({
  capture,
  apply,
  lost,
}: {
  capture: (deviceId: string, signal: AbortSignal) => Promise<MediaStreamTrack>
  /** Shows and sends another track from now on, or none. */
  apply: (track: MediaStreamTrack | null) => void
  /** The device was taken away, or the person has ended the sharing elsewhere. */
  lost: () => void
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
      wish.abort()
      track?.stop()
      track = null
    },
  }
}
