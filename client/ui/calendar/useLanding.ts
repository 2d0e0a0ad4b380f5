import { type RefObject, useCallback, useEffect, useRef } from 'react'

/** What somebody has moved by its keys keeps the focus where it stands now. Answers what to call with its id. */
export function useLanding(grid: RefObject<HTMLElement | null>, entries: readonly unknown[]) {
  const landed = useRef<string | null>(null)
  useEffect(() => {
    if (!landed.current) return
    grid.current?.querySelector<HTMLElement>(`[data-entry="${CSS.escape(landed.current)}"] :is(a, button)`)?.focus()
    landed.current = null
  }, [grid, entries])
  return useCallback((id: string) => void (landed.current = id), [])
}
