import type { KeyboardEvent } from 'react'

/** Only one list of choices is open at a time. */
let waiting: string[] = []
let isMoving = false

/** What is marked in the list moves a moment after a key. The next one waits for that, or it would choose what was marked before. */
function wait() {
  isMoving = true
  // The list moves with a timeout of its own, which it sets after this.
  queueMicrotask(() => setTimeout(goOn))
}

function goOn() {
  isMoving = false
  const key = waiting.shift()
  if (key) document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
}

function keep(event: KeyboardEvent) {
  event.preventDefault()
  event.stopPropagation()
  if (!event.repeat) waiting.push(event.key)
}

const isShortcut = ({ ctrlKey, altKey, metaKey }: KeyboardEvent) => ctrlKey || altKey || metaKey

/** The button still has the focus for a moment after it has opened the list: what is typed then is meant for the list. */
export function keepForList(event: KeyboardEvent) {
  const isOpen = event.currentTarget.getAttribute('aria-expanded') === 'true'
  if (!isOpen) waiting = []
  else if (!isShortcut(event)) keep(event)
}

/** For a list of choices: however fast somebody types, each key counts, and in its turn. */
export const keysInTurn = {
  onFocus: () => {
    if (waiting.length && !isMoving) wait()
  },
  onKeyDownCapture: (event: KeyboardEvent) => {
    if (isShortcut(event)) return
    if (isMoving) keep(event)
    else wait()
  },
}
