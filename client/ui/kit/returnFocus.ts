/** What is closed by a click leaves the focus nowhere, or on the page as a whole: then it goes back to where somebody was. */
export function returnFocus(origin: HTMLElement | null) {
  const { activeElement, body } = document
  if (!activeElement || activeElement === body || activeElement.id === 'page') origin?.focus({ preventScroll: true })
}
