/** What stands above the row, and far from the window the row itself, may still be on its way. */
const PATIENCE_MS = 5_000

const isInSight = (row: Element, area: Element) => {
  const [shown, all] = [row.getBoundingClientRect(), area.getBoundingClientRect()]
  return shown.bottom > all.top && shown.top < all.bottom
}

/**
 * Brings the row of the open page into sight where the sidebar is longer than the window, until somebody uses the sidebar. `around`
 * are the ids of the elements in which it lies, the nearest first. A row that is in sight stays where it is: somebody may have just
 * chosen it.
 */
export function showCurrentRow(around: readonly string[]) {
  const sidebar = document.querySelector('.rd-os-sidebar')
  if (!sidebar) return
  const ended = new AbortController()
  const end = () => ended.abort()
  let frame = requestAnimationFrame(look)
  function look() {
    const row = sidebar!.querySelector('[aria-current="page"]')
    const place = row ?? around.flatMap(id => document.getElementById(id) ?? [])[0]
    if (place && !isInSight(place, sidebar!)) place.scrollIntoView({ block: row ? 'center' : 'start' })
    else row?.scrollIntoView({ block: 'nearest' }) // which may be cut at the edge
  }
  const changes = new MutationObserver(() => {
    cancelAnimationFrame(frame)
    frame = requestAnimationFrame(look)
  })
  changes.observe(sidebar, { childList: true, subtree: true })
  const timer = setTimeout(end, PATIENCE_MS)
  for (const name of ['pointerdown', 'wheel', 'touchmove', 'keydown'])
    sidebar.addEventListener(name, end, { signal: ended.signal, passive: true })
  ended.signal.addEventListener('abort', () => {
    changes.disconnect()
    cancelAnimationFrame(frame)
    clearTimeout(timer)
  })
  return end
}
