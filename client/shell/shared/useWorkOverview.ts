import { useSyncExternalStore } from 'react'
import { followWorkspace } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useToday } from '#client/core/text/clock.ts'
import { createWorkOverview } from '#client/shell/home/createWorkOverview.ts'

let open = { place: '', counting: createWorkOverview('') }

/** The counts of one day in one workspace, the same for all who show them. */
function countWork(workspaceId: string, today: string) {
  const place = `${workspaceId} ${today}`
  if (open.place !== place) open = { place, counting: createWorkOverview(today) }
  return open.counting
}

/** How much there is to do in the open workspace: for this person, and in each list. */
export function useWorkOverview() {
  const today = useToday()
  const workspaceId = useSyncExternalStore(followWorkspace, getActiveWorkspaceId)
  const { subscribe, getSnapshot, reload } = countWork(workspaceId, today)
  return { ...useSyncExternalStore(subscribe, getSnapshot), reload }
}
