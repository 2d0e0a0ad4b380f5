/** What scrolls on a page, and stands where it was for whoever comes back to it. */
const scrollers = '.ririda-app-content, .board'
/** So long a list may take until it is as long as it was. */
const PATIENCE_MS = 3000

/** By the keys of the history: how far each of these was scrolled. */
const places = new Map<string, [left: number, top: number][]>()
const findAll = () => [...document.querySelectorAll(scrollers)]

/** Notes how far the page is scrolled that has this key, until the signal ends. */
export function noteScrolling(currentKey: () => string, signal: AbortSignal) {
  const note = ({ target }: Event) => {
    if (!(target instanceof Element) || !target.matches(scrollers)) return
    const known = places.get(currentKey()) ?? []
    known[findAll().indexOf(target)] = [target.scrollLeft, target.scrollTop]
    places.set(currentKey(), known)
  }
  document.addEventListener('scroll', note, { capture: true, passive: true, signal })
}

/** Scrolls a page to where it was when it was left, as soon as it is long enough. Whoever scrolls themselves is left alone. */
export function returnToPlace(key: string) {
  const wanted = [...(places.get(key) ?? [])]
  if (!wanted.some(Boolean)) return false
  const ended = new AbortController()
  const end = () => ended.abort()
  for (const type of ['wheel', 'touchstart', 'pointerdown', 'keydown'])
    window.addEventListener(type, end, { capture: true, passive: true, signal: ended.signal })
  const until = performance.now() + PATIENCE_MS
  function scroll() {
    if (ended.signal.aborted) return
    const all = findAll()
    const isThere = wanted.every((place, at) => {
      const area = all[at]
      if (!place || !area) return !place
      const [left, top] = place
      if (area.scrollTop !== top) area.scrollTop = top
      if (area.scrollLeft !== left) area.scrollLeft = left
      return Math.abs(area.scrollTop - top) < 2 && Math.abs(area.scrollLeft - left) < 2
    })
    if (isThere || performance.now() > until) end()
    else requestAnimationFrame(scroll)
  }
  scroll()
  return end
}
