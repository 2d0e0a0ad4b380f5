import { type KeyboardEvent, useEffect, useRef } from 'react'

/**
 * A mail that was opened with a key takes the focus from its row, so that its buttons come next, however long the list is. Escape gives
 * it back, and closes the mail where that covers the list.
 */
export function useMailFocus(close: () => void) {
  const mail = useRef<HTMLElement>(null)
  useEffect(() => {
    const { activeElement } = document
    // The mail before it may have left with the button on which somebody has pressed.
    const isFree = activeElement === document.body || activeElement?.matches('.mail-what:focus-visible')
    if (isFree) mail.current?.focus({ preventScroll: true })
  }, [])

  function onKeyDown(event: KeyboardEvent<HTMLElement>) {
    // What opens over the mail answers the key itself.
    if (event.key !== 'Escape' || event.defaultPrevented || !event.currentTarget.contains(event.target as Node)) return
    const row = document.querySelector<HTMLElement>('.mail-row[aria-current] .mail-what')
    row?.focus()
    if (!row || document.activeElement !== row) close()
  }
  return { ref: mail, tabIndex: -1, onKeyDown }
}
