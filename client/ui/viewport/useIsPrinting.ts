import { useSyncExternalStore } from 'react'
import { flushSync } from 'react-dom'
import { createListeners } from '#client/core/createListeners.ts'

const listeners = createListeners()
let isPrinting = false

function follow({ type }: Event) {
  isPrinting = type === 'beforeprint'
  flushSync(() => listeners.tell()) // the browser waits for nothing else
}
addEventListener('beforeprint', follow)
addEventListener('afterprint', follow)

/** Whether the page goes to paper, where nobody scrolls. */
export const useIsPrinting = () => useSyncExternalStore(listeners.subscribe, () => isPrinting)
