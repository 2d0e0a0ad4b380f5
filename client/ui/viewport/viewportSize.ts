import { pageZoomFactor } from '#client/ui/viewport/pageZoom.ts'

export interface ViewportSize {
  width: number
  height: number
}

export interface ViewportLayout extends ViewportSize {
  mode: 'mobile' | 'desktop'
}

/** Where the style sheets change too: `md` begins here. */
const DESKTOP_WIDTH = 768

const positive = (value: unknown) => (typeof value === 'number' && value > 0 && value < Infinity ? value : 0)

/**
 * In the window's own pixels, however a style sheet enlarges the page. Components may ask while they draw: as a rule the browser
 * need not lay the page out for the answer.
 */
export function readViewportWidth(view: Window | undefined = globalThis.window) {
  if (!view) return 0
  const innerWidth = positive(view.innerWidth)
  // Some phones give the width of the whole page while they turn or zoom. The media query tells the truth.
  if (innerWidth && view.matchMedia(`(width: ${innerWidth}px)`).matches) return innerWidth
  const width = view.document.documentElement.clientWidth * pageZoomFactor(view)
  return positive(width) || innerWidth || positive(view.visualViewport?.width)
}

export function readViewportSize(view: Window | undefined = globalThis.window): ViewportSize {
  if (!view) return { width: 0, height: 0 }
  const height = view.document.documentElement.clientHeight * pageZoomFactor(view)
  return {
    width: readViewportWidth(view),
    height: Math.max(positive(view.innerHeight), positive(height), positive(view.visualViewport?.height)),
  }
}

const modeAt = (width: number) => (width < DESKTOP_WIDTH ? 'mobile' : 'desktop')

export const describeViewport = (size = readViewportSize()): ViewportLayout => ({ ...size, mode: modeAt(size.width) })

/** The same mode, without the height, for which the browser would lay the page out. */
export const readViewportMode = () => modeAt(readViewportWidth())

/** Tells the layout now and whenever it may have changed, at most once a frame. Answers how to stop. */
export function watchViewportSize(
  onLayout: (layout: ViewportLayout) => void,
  view: (Window & typeof globalThis) | undefined = globalThis.window,
) {
  if (!view || typeof onLayout !== 'function') return () => {}
  const watching = new AbortController()
  let frame = 0
  const schedule = () => {
    view.cancelAnimationFrame(frame)
    frame = view.requestAnimationFrame(() => onLayout(describeViewport(readViewportSize(view))))
  }
  const listen = (target: EventTarget | null, ...types: string[]) => {
    for (const type of types) target?.addEventListener(type, schedule, { signal: watching.signal, passive: true })
  }
  listen(view, 'resize', 'orientationchange', 'pageshow', 'load')
  listen(view.visualViewport, 'resize', 'scroll')
  view.document.addEventListener('visibilitychange', () => view.document.hidden || schedule(), {
    signal: watching.signal,
  })
  const observer = new view.ResizeObserver(schedule)
  observer.observe(view.document.documentElement)
  // Phones and native shells settle their size late, and say nothing.
  const timers = [0, 120, 500, 1500, 3000].map(delay => view.setTimeout(schedule, delay))
  schedule()
  return () => {
    watching.abort()
    observer.disconnect()
    for (const timer of timers) view.clearTimeout(timer)
    view.cancelAnimationFrame(frame)
  }
}
