/**
 * Lets people use something that lies over an open dialog: it neither closes, nor takes the focus back, nor keeps it from
 * scrolling. `isOver` tells whether something happens there, and not in a dialog.
 */
export function keepFromDialogs(isOver: (target: EventTarget | null, event: Event) => boolean, signal: AbortSignal) {
  // Dialogs listen at the document. Everybody else has heard of it when it reaches the root element.
  const keep = (event: Event) => {
    const concerned = event instanceof FocusEvent && event.type === 'focusout' ? event.relatedTarget : event.target
    if (isOver(concerned, event)) event.stopPropagation()
  }
  for (const type of ['pointerdown', 'focusin', 'focusout', 'wheel', 'touchmove'])
    document.documentElement.addEventListener(type, keep, { signal, passive: true })
}
