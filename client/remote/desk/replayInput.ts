interface At {
  /** Fractions of what the page shows, from its upper left corner. */
  x: number
  y: number
}
export type RemoteInput =
  | ({ type: 'pointer' } & At)
  | ({ type: 'click'; button?: number } & At)
  | ({ type: 'wheel'; deltaX: number; deltaY: number } & At)
  | ({
      type: 'key'
      key: string
      altKey?: boolean
      ctrlKey?: boolean
      metaKey?: boolean
      shiftKey?: boolean
    } & Partial<At>)

const numberOr0 = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : 0)
const fraction = (value: unknown) => (value === Infinity ? 1 : Math.min(1, Math.max(0, numberOr0(value))))
const unwritable = ['button', 'checkbox', 'color', 'file', 'hidden', 'image', 'radio', 'range', 'reset', 'submit']

/** Does on this page what somebody else does to the picture of it. It reaches nothing outside of the page. */
export function replayInput(input: RemoteInput) {
  const at = {
    clientX: fraction(input.x) * Math.max(1, window.innerWidth),
    clientY: fraction(input.y) * Math.max(1, window.innerHeight),
  }
  const target = document.elementFromPoint(at.clientX, at.clientY) ?? document.body
  const shared = { bubbles: true, cancelable: true, composed: true, view: window, ...at }
  const pointer = { ...shared, pointerId: 1, pointerType: 'mouse', isPrimary: true }
  switch (input.type) {
    case 'pointer':
      target.dispatchEvent(new PointerEvent('pointermove', pointer))
      target.dispatchEvent(new MouseEvent('mousemove', shared))
      break
    case 'click': {
      const button = numberOr0(input.button)
      target.dispatchEvent(new PointerEvent('pointerdown', { ...pointer, button, buttons: 1 }))
      target.dispatchEvent(new MouseEvent('mousedown', { ...shared, button, buttons: 1 }))
      // A click on what stands in a button, or on a label, goes to the control around it.
      const focusable = target.closest<HTMLElement>(
        'a[href], button, input, select, textarea, [tabindex], [contenteditable]',
      )
      focusable?.focus({ preventScroll: true })
      target.dispatchEvent(new PointerEvent('pointerup', { ...pointer, button, buttons: 0 }))
      target.dispatchEvent(new MouseEvent('mouseup', { ...shared, button, buttons: 0 }))
      target.dispatchEvent(new MouseEvent('click', { ...shared, button, buttons: 0 }))
      break
    }
    case 'wheel': {
      const [deltaX, deltaY] = [numberOr0(input.deltaX), numberOr0(input.deltaY)]
      if (target.dispatchEvent(new WheelEvent('wheel', { ...shared, deltaX, deltaY })))
        scrollerOf(target, deltaX, deltaY).scrollBy({ left: deltaX, top: deltaY, behavior: 'instant' })
      break
    }
    case 'key': {
      const { key, altKey, ctrlKey, metaKey, shiftKey } = input
      if (!key) return
      const { activeElement } = document
      const receiver = activeElement && activeElement !== document.body ? activeElement : target
      const pressed = { bubbles: true, cancelable: true, composed: true, key, altKey, ctrlKey, metaKey, shiftKey }
      const isTaken = !receiver.dispatchEvent(new KeyboardEvent('keydown', pressed))
      if (!isTaken && !altKey && !ctrlKey && !metaKey) applyKey(receiver, key)
      receiver.dispatchEvent(new KeyboardEvent('keyup', pressed))
    }
  }
}

/** Pages scroll in panes. The window itself takes what no pane does. */
function scrollerOf(target: Element, deltaX: number, deltaY: number) {
  for (let pane: Element | null = target; pane; pane = pane.parentElement) {
    const { overflowX, overflowY } = getComputedStyle(pane)
    const scrolls = (overflow: string) => /auto|scroll/.test(overflow)
    if (deltaY && scrolls(overflowY) && pane.scrollHeight > pane.clientHeight) return pane
    if (deltaX && scrolls(overflowX) && pane.scrollWidth > pane.clientWidth) return pane
  }
  return window
}

/** Types a key into an element. False if it takes none, or not this one. */
export function applyKey(element: Element, key: string): boolean {
  const isField =
    element instanceof HTMLTextAreaElement ||
    (element instanceof HTMLInputElement && !unwritable.includes(element.type))
  const isEditable = element instanceof HTMLElement && element.isContentEditable
  if (!isField && !isEditable) return false
  element.focus({ preventScroll: true })
  if (!isField) return editDocument(key)
  if (element.readOnly || element.disabled) return false

  const { value } = element
  const start = element.selectionStart ?? value.length
  const end = element.selectionEnd ?? start
  const isRange = start !== end
  const inserted = key === 'Enter' && element instanceof HTMLTextAreaElement ? '\n' : key.length === 1 ? key : null
  let [from, to, inputType] = [start, end, 'insertText']
  if (key === 'Backspace') {
    inputType = 'deleteContentBackward'
    if (!isRange) from = Math.max(0, start - 1)
  } else if (key === 'Delete') {
    inputType = 'deleteContentForward'
    if (!isRange) to = Math.min(value.length, end + 1)
  } else if (inserted === null) return false

  // The setter of the element itself, since frameworks watch the property that lies over it.
  const kind = element instanceof HTMLTextAreaElement ? HTMLTextAreaElement : HTMLInputElement
  const next = value.slice(0, from) + (inserted ?? '') + value.slice(to)
  Object.getOwnPropertyDescriptor(kind.prototype, 'value')!.set!.call(element, next)
  const caret = from + (inserted?.length ?? 0)
  // Some kinds of field have no caret that a page may set.
  if (element.selectionStart !== null) element.setSelectionRange(caret, caret)
  element.dispatchEvent(new InputEvent('input', { bubbles: true, cancelable: true, inputType, data: inserted }))
  element.dispatchEvent(new Event('change', { bubbles: true }))
  return true
}

// There is no other way to edit such an area as a keyboard does, with its history.
function editDocument(key: string) {
  const [command, value] =
    { Backspace: ['delete'], Delete: ['forwardDelete'], Enter: ['insertHTML', '<br>'] }[key] ??
    (key.length === 1 ? ['insertText', key] : [])
  if (!command) return false
  document.execCommand(command, false, value)
  return true
}
