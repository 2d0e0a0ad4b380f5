import { useMemo, useSyncExternalStore } from 'react'
import { useToday } from '#client/shell/home/clock.ts'
import { createWorkOverview } from '#client/shell/home/createWorkOverview.ts'

/** How much there is to do for this person in the open workspace. */
export function useWorkOverview() {
  const today = useToday()
  const { subscribe, getSnapshot, reload } = useMemo(() => createWorkOverview(today), [today])
  return { ...useSyncExternalStore(subscribe, getSnapshot), reload }
}
