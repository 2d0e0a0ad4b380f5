let kept = 0

/** Whether the press that is going on closes a menu. The dialog in which that was open stays. */
export const isClickKept = () => kept > 0

/** The press outside that closes a menu does nothing else: a finger would open whatever lies under it. */
export function keepClick() {
  const pressing = new AbortController()
  const { signal } = pressing
  kept++
  signal.addEventListener('abort', () => kept--)
  const keep = (event: Event) => {
    event.preventDefault()
    event.stopPropagation()
  }
  const end = () => void setTimeout(() => pressing.abort(), 300) // a click follows late on some phones, or never
  document.addEventListener('click', keep, { capture: true, signal })
  document.addEventListener('pointerup', end, { capture: true, signal })
  document.addEventListener('pointercancel', end, { capture: true, signal })
  document.addEventListener('contextmenu', end, { capture: true, signal }) // it may take the end of the press
}
