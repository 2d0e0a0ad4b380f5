import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { type Location, useLocation } from 'react-router'
import { isTaskPermalinkLocation } from '#client/core/navigation/taskAddresses.ts'

const regions = '.ririda-app-content, .ririda-quiet-scroll:not([data-preserve-navigation-scroll])'

function scrollToStart() {
  window.scrollTo(0, 0)
  for (const region of document.querySelectorAll(regions)) region.scrollTop = 0
}

/** Lets every page begin at its top. One that keeps its filters in its address marks itself, and stays where it is. */
export function ScrollRestoration() {
  const location = useLocation()
  // A task that opens over a page leaves that page where it is.
  const [last, setLast] = useState(location)
  if (last !== location && !isTaskPermalinkLocation(location)) setLast(location)
  const { taskModalBackground: background } = (location.state ?? {}) as { taskModalBackground?: Location }
  const { pathname, search, hash } = background ?? last

  useEffect(() => {
    const before = window.history.scrollRestoration
    window.history.scrollRestoration = 'manual'
    return () => void (window.history.scrollRestoration = before)
  }, [])

  const shown = useRef('')
  useLayoutEffect(() => {
    const isSamePage = shown.current === pathname && !!document.querySelector('[data-filters-in-address]')
    shown.current = pathname
    if (isSamePage) return
    if (hash) return // the browser goes to the anchor
    scrollToStart()
    const frame = requestAnimationFrame(scrollToStart) // once more when the new page has its height
    return () => cancelAnimationFrame(frame)
  }, [pathname, search, hash])

  return null
}
