/** So long a browser may take until its own dialog is open. */
const OPENING_MS = 2000

let expected = { at: -Infinity, isSaving: false }

/** Call this before the page has the browser ask for a file, or where to keep one: its dialog takes the focus too. */
export function expectFileDialog({ isSaving = false } = {}) {
  expected = { at: Date.now(), isSaving }
}

/** A browser takes the focus for a moment, too, such as to offer that it keeps a password. */
const LASTING_MS = 1000

/** Hears when the person turns to another window or tab, for what must not stay open behind their back. Answers how to end that. */
export function followLeaving(leave: () => void) {
  const isExpected = () => Date.now() - expected.at <= OPENING_MS
  const ended = new AbortController()
  const { signal } = ended
  const isGone = () => !signal.aborted && !document.hasFocus()
  // No dialog that saves a file hides the page: whoever does not see it once that has opened is elsewhere. A phone hides it behind the choice
  // of a file, which has to find it as it was.
  const lookAgain = () =>
    expected.isSaving && setTimeout(() => !signal.aborted && document.hidden && leave(), OPENING_MS)
  window.addEventListener(
    'blur',
    () => (isExpected() ? lookAgain() : setTimeout(() => isGone() && leave(), LASTING_MS)),
    {
      signal,
    },
  )
  document.addEventListener('visibilitychange', () => document.hidden && (isExpected() ? lookAgain() : leave()), {
    signal,
  })
  return () => ended.abort()
}
