import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { usePersonalWorkflow } from '#client/core/tasks/usePersonalWorkflow.ts'
import { useSurroundings } from '#client/core/tasks/useSurroundings.ts'

/** As all who show the places of a workspace read them. */
const everySpace = { limit: 5000 }

/** The statuses of all spaces in which tasks of a workspace lie, and of the person's own list: for `createTaskStatusResolver`. */
export function useStatusWorkflows(workspaceId?: string, isWanted = true) {
  const { records, isLoading } = useRecords('Space', isWanted ? everySpace : null, { workspaceId, isWhole: true })
  const { spaces } = useSurroundings(workspaceId, isWanted)
  const own = usePersonalWorkflow({ workspaceId, isWanted })
  const personalStatuses = own.workflow?.statuses
  return useMemo(
    () => ({ spaces: [...records, ...spaces], personalStatuses, isLoading: isLoading || own.isLoading }),
    [records, spaces, personalStatuses, isLoading, own.isLoading],
  )
}
