import { isTextEntryElement } from '#client/shell/phone/isTextEntryElement.ts'

/** What takes less than this from the page is a bar of the browser. */
const KEYBOARD_PX = 120

/**
 * Tells the frame while a phone's keyboard is open (`data-mobile-keyboard`), so that what is written keeps the room. Some
 * phones push the whole page up for it, and leave it there: then it comes back down. Answers how to stop.
 */
export function followPhoneKeyboard(shell: HTMLElement) {
  const connections = new AbortController()
  const { signal } = connections
  const seen = window.visualViewport
  let whole = { width: 0, height: 0 }
  let frame = 0

  function follow() {
    frame = 0
    const { width, height } = seen ?? { width: innerWidth, height: innerHeight }
    const field = document.activeElement
    const isWriting = isTextEntryElement(field)
    if (!isWriting || width !== whole.width) whole = { width, height: Math.max(height, innerHeight) }
    const isOpen = isWriting && (seen?.scale ?? 1) === 1 && whole.height - height > KEYBOARD_PX
    if (isOpen) shell.dataset.mobileKeyboard = (field as HTMLElement).dataset.mobileKeyboardLayout ?? ''
    else delete shell.dataset.mobileKeyboard
    if (!isWriting && window.scrollY > 0) window.scrollTo({ top: 0, behavior: 'instant' })
  }
  const schedule = () => {
    frame ||= requestAnimationFrame(follow)
  }
  for (const type of ['resize', 'scroll']) {
    seen?.addEventListener(type, schedule, { signal })
    window.addEventListener(type, schedule, { signal })
  }
  for (const type of ['focusin', 'focusout']) document.addEventListener(type, schedule, { signal })
  return () => {
    connections.abort()
    cancelAnimationFrame(frame)
    delete shell.dataset.mobileKeyboard
  }
}
