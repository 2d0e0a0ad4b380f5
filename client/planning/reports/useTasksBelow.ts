import { useRef } from 'react'

/** The tasks below the figures of a report, and the way to them for whoever has chosen one of the figures. */
export function useTasksBelow() {
  const section = useRef<HTMLElement>(null)
  const show = () => {
    section.current?.scrollIntoView({ block: 'start' })
    section.current?.focus({ preventScroll: true })
  }
  return { section: { ref: section, tabIndex: -1 }, show }
}
