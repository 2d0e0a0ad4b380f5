import { useEffect, useRef } from 'react'

/**
 * The tasks below the figures of a report, and the way to them for whoever has chosen one of the figures: as soon as the answer
 * has those that it counts.
 */
export function useTasksBelow(answer: unknown) {
  const section = useRef<HTMLElement>(null)
  const isWanted = useRef(false)
  useEffect(() => {
    if (!isWanted.current) return
    isWanted.current = false
    section.current?.scrollIntoView({ block: 'start' })
    section.current?.focus({ preventScroll: true })
  }, [answer])
  return { section: { ref: section, tabIndex: -1 }, show: () => void (isWanted.current = true) }
}
