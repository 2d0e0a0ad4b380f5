import { type ReactNode, useSyncExternalStore } from 'react'
import { createPortal } from 'react-dom'
import { createListeners } from '#client/core/createListeners.ts'

const listeners = createListeners()
let place: HTMLElement | null = null

function keepPlace(element: HTMLElement | null) {
  place = element
  listeners.tell()
}

/** Where the open page puts what belongs beside it. */
export const SidebarPlace = () => <div ref={keepPlace} className="sidebar-sections" />

/** What stands in the sidebar for as long as a page is open. Where there is no sidebar, it is not drawn. */
export function SidebarPart({ children }: { children: ReactNode }) {
  const element = useSyncExternalStore(listeners.subscribe, () => place)
  return element && createPortal(children, element)
}
