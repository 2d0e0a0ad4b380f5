/*
 * Measures the room below an element and writes it to a CSS variable, again whenever the frame's
 * content, the element's parent or the window changes size.
 */
import { useLayoutEffect, useRef } from 'react'
import { toPageUnits } from '#client/ui/viewport/pageZoom.ts'

/** Tells the element, as `--ririda-loader-space`, how much room is left below it in the content of the frame. */
export function useRemainingSpace(isWanted: boolean) {
  const element = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const loader = element.current
    const content = loader?.closest('.ririda-app-content')
    if (!isWanted || !loader || !content) return

    // With a window height of 900, a content bottom of 1000, a loader top of 300 and a bottom
    // padding of 24, the space is 900 - 300 - 24 = 576px, if toPageUnits leaves the 600 as it is.
    const measure = () => {
      const bottom = Math.min(window.innerHeight, content.getBoundingClientRect().bottom)
      const room = toPageUnits(bottom - loader.getBoundingClientRect().top)
      const space = Math.floor(room - parseFloat(getComputedStyle(content).paddingBottom))
      loader.style.setProperty('--ririda-loader-space', `${Math.max(0, space)}px`)
    }
    const observer = new ResizeObserver(measure)
    observer.observe(content)
    observer.observe(loader.parentElement!)
    window.addEventListener('resize', measure)
    measure()
    return () => {
      observer.disconnect()
      window.removeEventListener('resize', measure)
    }
  }, [isWanted])
  return element
}
