/** For a page that nobody sees the browser draws no frames. */
const PATIENCE_MS = 50

const waiting = new Set<() => void>()

function tellAll() {
  const all = [...waiting]
  waiting.clear()
  for (const tell of all) tell()
}

/**
 * Tells of what has arrived just before people can see it. A page asks for a dozen things as it opens: that way those which
 * arrive together are drawn together, where each by itself would have most of the page drawn anew.
 */
export function tellInNextFrame(tell: () => void) {
  if (!waiting.size) {
    requestAnimationFrame(tellAll)
    setTimeout(tellAll, PATIENCE_MS)
  }
  waiting.add(tell)
}
