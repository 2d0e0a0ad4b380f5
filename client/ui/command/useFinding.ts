import { useState } from 'react'
import { useSettled } from '#client/ui/command/useSettled.ts'

/** No name is longer. */
const MOST_LETTERS = 120

/** What people look for in a `FoundSelect`. `text` is for the server: it waits until they pause. */
export function useFinding() {
  const [isOpen, setIsOpen] = useState(false)
  const [typed, setTyped] = useState('')
  return {
    isOpen,
    text: useSettled(typed.trim()),
    /** Somebody has chosen. */
    close: () => {
      setIsOpen(false)
      setTyped('')
    },
    select: {
      isOpen,
      onOpenChange: setIsOpen,
      typed: { text: typed, onChange: (text: string) => setTyped(text.slice(0, MOST_LETTERS)) },
    },
  }
}
