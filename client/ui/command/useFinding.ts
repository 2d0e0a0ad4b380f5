import { useState } from 'react'
import { useSettled } from '#client/ui/command/useSettled.ts'

/** No name is longer. */
const MOST_LETTERS = 120

/** What people look for in a `FoundSelect`. `text` is for the server: it waits until they pause. */
export function useFinding() {
  const [isOpen, setIsOpen] = useState(false)
  const [typed, setTyped] = useState('')
  const text = useSettled(typed.trim())
  return {
    isOpen,
    text,
    /** Somebody has chosen. */
    close: () => {
      setIsOpen(false)
      setTyped('')
    },
    select: {
      isOpen,
      onOpenChange: setIsOpen,
      typed: {
        text: typed,
        onChange: (next: string) => setTyped(next.slice(0, MOST_LETTERS)),
        isLate: text !== typed.trim(),
      },
    },
  }
}
