/**
 * What a browser has recorded does not say how long it is, and until somebody has been at its end nobody can go anywhere in
 * it. This goes there and back.
 */
export async function makeSeekable(element: HTMLMediaElement) {
  if (element.duration !== Infinity) return
  await new Promise<void>(resolve => {
    const watching = new AbortController()
    const look = ({ type }: Event) => {
      if (element.duration === Infinity && type !== 'error') return
      watching.abort()
      resolve()
    }
    for (const event of ['durationchange', 'timeupdate', 'error'])
      element.addEventListener(event, look, { signal: watching.signal })
    element.currentTime = 1e101
  })
  element.currentTime = 0
}
