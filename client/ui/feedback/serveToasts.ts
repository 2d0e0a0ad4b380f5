import { keepFromDialogs } from '#client/ui/kit/keepFromDialogs.ts'

/** Goes to the newest notice. */
export const TOAST_KEY = 'F8'

/** Where the person was before they went to a notice. */
let origin: HTMLElement | null = null

/**
 * Lets people use the notices from wherever they are. A key goes to the newest one and Escape closes it; a click leaves
 * the caret where it is. A dialog that is open below neither closes nor takes the focus back. Answers how to stop.
 */
export function serveToasts(region: HTMLElement) {
  const serving = new AbortController()
  const { signal } = serving
  const isInside = (target: EventTarget | null) => target instanceof Node && region.contains(target)

  keepFromDialogs(isInside, signal)

  const press = (event: KeyboardEvent) => {
    region.toggleAttribute('data-by-keyboard', true)
    if (event.key === TOAST_KEY && !isInside(document.activeElement)) {
      const first = region.querySelector<HTMLElement>('[data-state=open] :is(a, button)')
      if (!first) return
      origin = document.activeElement as HTMLElement | null
      first.focus()
    } else if (event.key === 'Escape' && isInside(event.target)) {
      const toast = (event.target as Element).closest('[data-state]')
      toast?.querySelector<HTMLElement>('[data-toast-close]')?.click()
    } else return
    event.preventDefault()
    event.stopPropagation()
  }
  window.addEventListener('keydown', press, { capture: true, signal })
  // Not before the click is over: the notices draw together, and what somebody presses would slip away.
  window.addEventListener('click', () => region.removeAttribute('data-by-keyboard'), { capture: true, signal })

  region.addEventListener(
    'mousedown',
    event => {
      if ((event.target as Element).closest('a, button')) event.preventDefault()
    },
    { signal },
  )
  document.addEventListener('focusin', () => stepAside(region), { capture: true, signal })
  return () => serving.abort()
}

/** The focus returns to where it came from, when a notice that has it goes away. */
export function leaveToast(toast: Element) {
  if (toast.contains(document.activeElement)) origin?.focus({ preventScroll: true })
}

/** The notices never cover the field in which a person is writing. */
export function stepAside(region: HTMLElement) {
  if (!region.childElementCount) return
  region.style.translate = ''
  const field = document.activeElement
  if (!field?.matches('input, textarea, [contenteditable]')) return
  const own = region.getBoundingClientRect()
  const other = field.getBoundingClientRect()
  const isApart = own.right < other.left || own.left > other.right || own.bottom < other.top || own.top > other.bottom
  if (isApart) return
  const isAbove = own.top < innerHeight - own.bottom
  region.style.translate = `0 ${isAbove ? other.bottom + 8 - own.top : other.top - 8 - own.bottom}px`
}
