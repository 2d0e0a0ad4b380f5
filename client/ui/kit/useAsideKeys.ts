import { type KeyboardEvent, useEffect } from 'react'
import { returnFocus } from '#client/ui/kit/returnFocus.ts'
import { useFocusOrigin } from '#client/ui/kit/useFocusOrigin.ts'

/** For what opens beside a conversation: Escape closes it, and the keyboard goes on where it was before, however it closes. */
export function useAsideKeys(close: () => void, isOpen = true) {
  const origin = useFocusOrigin(isOpen)
  useEffect(() => {
    // Whoever has closed it by a click takes the button away that they have pressed.
    if (isOpen) return () => void setTimeout(() => returnFocus(origin))
  }, [isOpen, origin])
  return (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.defaultPrevented || event.nativeEvent.isComposing) return
    event.preventDefault()
    close()
    origin?.focus()
  }
}
