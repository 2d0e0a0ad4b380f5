import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { type Location, useLocation, useNavigationType } from 'react-router'
import { noteScrolling, returnToPlace } from '#client/boot/scrollPlaces.ts'
import { isTaskPermalinkLocation } from '#client/core/navigation/taskAddresses.ts'

const regions = '.ririda-app-content, .ririda-quiet-scroll:not([data-preserve-navigation-scroll])'

function scrollToStart() {
  window.scrollTo(0, 0)
  for (const region of document.querySelectorAll(regions)) region.scrollTop = 0
}

/** Lets every page begin at its top, and whoever goes back find it where it was. One that keeps its filters in its address marks itself, and stays where it is. */
export function ScrollRestoration() {
  const location = useLocation()
  // A task that opens over a page leaves that page where it is.
  const [last, setLast] = useState(location)
  if (last !== location && !isTaskPermalinkLocation(location)) setLast(location)
  const { taskModalBackground: background } = (location.state ?? {}) as { taskModalBackground?: Location }
  const { pathname, search, hash, key } = background ?? last
  const isReturn = useNavigationType() === 'POP'

  useEffect(() => {
    const before = window.history.scrollRestoration
    window.history.scrollRestoration = 'manual'
    return () => void (window.history.scrollRestoration = before)
  }, [])

  const shownKey = useRef(key)
  useLayoutEffect(() => void (shownKey.current = key), [key])
  useEffect(() => {
    const ended = new AbortController()
    noteScrolling(() => shownKey.current, ended.signal)
    return () => ended.abort()
  }, [])

  const shown = useRef('')
  useLayoutEffect(() => {
    const isSamePage = shown.current === pathname && !!document.querySelector('[data-filters-in-address]')
    shown.current = pathname
    if (isSamePage) return
    const stop = isReturn && returnToPlace(key)
    if (stop) return stop
    if (hash) return // the browser goes to the anchor
    scrollToStart()
    const frame = requestAnimationFrame(scrollToStart) // once more when the new page has its height
    return () => cancelAnimationFrame(frame)
    // oxlint-disable-next-line react/exhaustive-deps -- a new key alone is no other page
  }, [pathname, search, hash])

  return null
}
