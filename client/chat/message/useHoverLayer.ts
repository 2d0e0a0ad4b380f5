import { useEffect, useRef, useState } from 'react'

/** Long enough to move the pointer from a thing to what has opened beside it. */
const CLOSE_MS = 180

/** What opens when the pointer rests on something, and stays while the pointer is on either. */
export function useHoverLayer(openMs: number) {
  const [isOpen, setIsOpen] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const change = (next: boolean, afterMs: number) => {
    clearTimeout(timer.current)
    if (afterMs) timer.current = setTimeout(() => setIsOpen(next), afterMs)
    else setIsOpen(next)
  }
  useEffect(() => () => clearTimeout(timer.current), [])
  return {
    isOpen,
    open: () => change(true, 0),
    openSoon: () => change(true, openMs),
    close: () => change(false, 0),
    closeSoon: () => change(false, CLOSE_MS),
  }
}
