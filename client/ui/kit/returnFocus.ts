function isSomewhere() {
  const { activeElement, body } = document
  return !!activeElement && activeElement !== body && activeElement.id !== 'page'
}

/**
 * What is closed by a click leaves the focus nowhere, or on the page as a whole: then it goes back to where somebody was. Answers
 * whether it is somewhere now.
 */
export function returnFocus(origin: HTMLElement | null) {
  if (!isSomewhere()) origin?.focus({ preventScroll: true })
  return isSomewhere()
}
