const PATIENCE_MS = 30_000

/**
 * How long a film or a sound is that does not say so itself, as those that were recorded in a browser: it is known once
 * somebody has been at the end. 0, if that cannot be reached.
 */
export function measureDuration({ tagName, currentSrc }: HTMLMediaElement, signal: AbortSignal) {
  const probe = document.createElement(tagName) as HTMLMediaElement
  return new Promise<number>(resolve => {
    const look = () => {
      if (Number.isFinite(probe.duration)) resolve(probe.duration)
    }
    const giveUp = () => resolve(0)
    probe.addEventListener('loadedmetadata', () => (probe.currentTime = 1e101))
    for (const event of ['durationchange', 'seeked', 'timeupdate']) probe.addEventListener(event, look)
    for (const each of [signal, AbortSignal.timeout(PATIENCE_MS)]) each.addEventListener('abort', giveUp)
    probe.addEventListener('error', giveUp)
    probe.muted = true
    probe.preload = 'metadata'
    probe.src = currentSrc
  }).finally(() => {
    probe.removeAttribute('src')
    probe.load() // else it goes on reading
  })
}
