import { createContext, type ReactNode, type RefObject, use, useCallback, useEffect, useId, useState } from 'react'
import { useLeaveQuestion } from '#client/ui/feedback/useLeaveQuestion.ts'

const UnsavedContext = createContext<((bar: string, isUnsaved: boolean) => void) | null>(null)

/** Around settings: asks before somebody leaves the page while some of them wait to be saved. */
export function UnsavedSettings({ children }: { children: ReactNode }) {
  const [unsaved, setUnsaved] = useState<readonly string[]>([])
  const note = useCallback(
    (bar: string, isUnsaved: boolean) =>
      setUnsaved(now => [...now.filter(other => other !== bar), ...(isUnsaved ? [bar] : [])]),
    [],
  )
  useLeaveQuestion(unsaved.length > 0)
  return <UnsavedContext value={note}>{children}</UnsavedContext>
}

/** For the bar that is there as long as something waits to be saved. */
export function useNoteUnsaved(element: RefObject<HTMLElement | null>) {
  const id = useId()
  const note = use(UnsavedContext)
  useEffect(() => {
    const bar = element.current
    note?.(id, true)
    // A section that is only out of sight keeps its changes, and its bar in the document.
    return () => {
      if (!bar?.isConnected) note?.(id, false)
    }
  }, [element, id, note])
}
