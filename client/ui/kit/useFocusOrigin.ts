import { useState } from 'react'

const menuOrigins = new WeakMap<Element, Element | null>()

/** For a menu without a button, such as that of a right click: says where the person was before it. */
export function noteMenuOrigin(menu: Element | null, origin: Element | null) {
  if (menu) menuOrigins.set(menu, origin)
}

/** A menu or popover is gone when the dialog that it has opened closes. The button that opened it is still there. */
export function findOrigin(element: Element | null): HTMLElement | null {
  const layer = element?.closest('[role=menu], .rd-popover')
  if (layer && menuOrigins.has(layer)) return findOrigin(menuOrigins.get(layer)!)
  const label = layer?.getAttribute('aria-labelledby')
  const opener = label
    ? document.getElementById(label)
    : layer && document.querySelector(`[aria-controls="${CSS.escape(layer.id)}"]`)
  return opener ? findOrigin(opener) : (element as HTMLElement | null)
}

/** Where the person was when this opened. Asked while rendering: in the next moment a menu may be gone. */
export function useFocusOrigin(isOpen: boolean) {
  const [opening, setOpening] = useState<{ isOpen: boolean; origin: HTMLElement | null }>({
    isOpen: false,
    origin: null,
  })
  if (opening.isOpen === isOpen) return opening.origin
  const origin = isOpen ? findOrigin(document.activeElement) : opening.origin
  setOpening({ isOpen, origin })
  return origin
}
