import { useSyncExternalStore } from 'react'
import { readViewportMode, watchViewportSize } from '#client/ui/viewport/viewportSize.ts'

// One watch serves every component. To ask the browser on each render would make it lay the page out each time.
const listeners = new Set<() => void>()
let mode: 'mobile' | 'desktop' | undefined
let stop = () => {}

function subscribe(listener: () => void) {
  if (!listeners.size)
    stop = watchViewportSize(layout => {
      if (layout.mode === mode) return
      mode = layout.mode
      for (const tell of listeners) tell()
    })
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
    if (listeners.size) return
    stop()
    mode = undefined
  }
}

const isPhone = () => (mode ??= readViewportMode()) === 'mobile'

/** True where there is room for one pane: below 768 px. What only looks different there belongs into the styles. */
export const usePhoneLayout = () => useSyncExternalStore(subscribe, isPhone)
