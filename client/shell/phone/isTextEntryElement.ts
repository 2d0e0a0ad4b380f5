const withoutKeyboard = new Set(
  'button checkbox color file hidden image radio range reset submit'.split(' '), // as the browser names them
)

/** Whether a phone opens its keyboard for it. */
export function isTextEntryElement(element: Element | null) {
  if (element instanceof HTMLInputElement) return !withoutKeyboard.has(element.type)
  return element instanceof HTMLTextAreaElement || element?.getAttribute('contenteditable') === 'true'
}
