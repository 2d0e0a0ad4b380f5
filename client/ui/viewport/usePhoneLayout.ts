import { useSyncExternalStore } from 'react'
import { createListeners } from '#client/core/createListeners.ts'
import { readViewportMode, watchViewportSize } from '#client/ui/viewport/viewportSize.ts'

// One watch serves every component. To ask the browser on each render would make it lay the page out each time.
const { subscribe, tell } = createListeners(() => {
  const stop = watchViewportSize(layout => {
    if (layout.mode === mode) return
    mode = layout.mode
    tell()
  })
  return () => {
    stop()
    mode = undefined
  }
})
let mode: 'mobile' | 'desktop' | undefined

const isPhone = () => (mode ??= readViewportMode()) === 'mobile'

/** True where there is room for one pane: below 768 px. What only looks different there belongs into the styles. */
export const usePhoneLayout = () => useSyncExternalStore(subscribe, isPhone)
