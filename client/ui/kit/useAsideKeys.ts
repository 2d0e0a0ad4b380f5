import type { KeyboardEvent } from 'react'
import { useFocusOrigin } from '#client/ui/kit/useFocusOrigin.ts'

/** For what opens beside a conversation: Escape closes it, and the keyboard goes on where it was before. */
export function useAsideKeys(close: () => void, isOpen = true) {
  const origin = useFocusOrigin(isOpen)
  return (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.defaultPrevented || event.nativeEvent.isComposing) return
    event.preventDefault()
    close()
    origin?.focus()
  }
}
