import { type RefObject, useLayoutEffect, useState } from 'react'

/** Seven days need more, in pixels, or nobody could read what stands in them. */
const ROOM_FOR_A_WEEK = 640

/** Whether the page has no room for a week with its hours. */
export function useIsNarrow(page: RefObject<HTMLElement | null>) {
  const [isNarrow, setIsNarrow] = useState(false)
  useLayoutEffect(() => {
    const element = page.current!
    const measure = () => setIsNarrow(element.clientWidth < ROOM_FOR_A_WEEK)
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    return () => observer.disconnect()
  }, [page])
  return isNarrow
}
