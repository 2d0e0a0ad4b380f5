import { savesData } from '#client/core/navigation/savesData.ts'

interface Preloadable {
  preload: () => Promise<unknown>
}

/**
 * Fetches the code of what may be opened next, once the browser has nothing else to do. Answers how to call it off.
 * `isNeededOffline`: also for whoever saves data, since it could not be fetched when they need it.
 */
export function preloadWhenIdle(components: Preloadable | readonly Preloadable[], { isNeededOffline = false } = {}) {
  const isUnwanted = () => !globalThis.window || (savesData() && !isNeededOffline)
  if (isUnwanted()) return () => {}
  const preload = () => {
    if (isUnwanted()) return // by now the page may be gone
    for (const component of [components].flat()) component.preload().catch(() => {}) // opening it tries again, and tells
  }
  if ('requestIdleCallback' in globalThis) {
    const idle = requestIdleCallback(preload, { timeout: 1500 })
    return () => cancelIdleCallback(idle)
  }
  const timer = setTimeout(preload, 200)
  return () => clearTimeout(timer)
}

/** When the opened page has long loaded what it needs itself. */
const SETTLED_MS = 60_000

/**
 * Fetches what has to show after an update, too: that takes the files of this build with it, and then it would be too late. Answers how to call
 * it off.
 */
export function preloadForUpdate(components: readonly Preloadable[]) {
  const timer = setTimeout(() => preloadWhenIdle(components, { isNeededOffline: true }), SETTLED_MS)
  return () => clearTimeout(timer)
}
