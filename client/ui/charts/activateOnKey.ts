import type { KeyboardEvent } from 'react'

/** Gives a drawn shape the keys of a button. */
export function activateOnKey(event: KeyboardEvent, action: () => void) {
  if (event.key !== 'Enter' && event.key !== ' ') return
  event.preventDefault()
  event.stopPropagation()
  action()
}
