import { useLayoutEffect, useRef, useState } from 'react'

/** The library draws in pixels: how many there are for a chart. */
export function usePlotWidth() {
  const plot = useRef<HTMLDivElement>(null)
  const [width, setWidth] = useState(400)
  useLayoutEffect(() => {
    const element = plot.current!
    const measure = () => setWidth(element.clientWidth || 400)
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    return () => observer.disconnect()
  }, [])
  return { plot, width }
}
