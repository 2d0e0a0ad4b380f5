import { createContext, type ReactNode, use } from 'react'
import { createPortal } from 'react-dom'

/** Where the buttons of the open section stand. */
export const ActionsPlace = createContext<HTMLElement | null>(null)

/** Puts the buttons of a section into the header of the page. */
export function AttendanceActions({ children }: { children: ReactNode }) {
  const place = use(ActionsPlace)
  return place && createPortal(children, place)
}
