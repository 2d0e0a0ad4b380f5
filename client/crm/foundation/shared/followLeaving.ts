/** So long a browser may take until its own dialog is open. */
const OPENING_MS = 2000

let expectedAt = -Infinity

/** Call this before the page has the browser ask for a file, or where to keep one: its dialog takes the focus too. */
export function expectFileDialog() {
  expectedAt = Date.now()
}

/** A browser takes the focus for a moment, too, such as to offer that it keeps a password. */
const LASTING_MS = 1000

/** Hears when the person turns to another window or tab, for what must not stay open behind their back. Answers how to end that. */
export function followLeaving(leave: () => void) {
  const isExpected = () => Date.now() - expectedAt <= OPENING_MS
  const ended = new AbortController()
  const { signal } = ended
  const isGone = () => !signal.aborted && !document.hasFocus()
  window.addEventListener('blur', () => isExpected() || setTimeout(() => isGone() && leave(), LASTING_MS), { signal })
  document.addEventListener('visibilitychange', () => document.hidden && !isExpected() && leave(), { signal })
  return () => ended.abort()
}
