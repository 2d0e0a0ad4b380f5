import { useEffect, useState } from 'react'

/** What was typed, as soon as nothing more is typed for a moment: for what asks the server. */
export function useSettled(text: string, pauseMs = 200) {
  const [settled, setSettled] = useState(text)
  useEffect(() => {
    const timer = setTimeout(() => setSettled(text), pauseMs)
    return () => clearTimeout(timer)
  }, [text, pauseMs])
  return settled
}
