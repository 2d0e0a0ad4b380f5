import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { prioritiesForTask, toPriorityCatalog } from '#common/tasks/priorities.ts'

/** The priority lists of a workspace, and which places have one of their own. They follow what others change. */
export function useTaskPriorityCatalog(workspaceId?: string) {
  const { records } = useRecords('PriorityWorkflow', {}, { workspaceId, isWhole: true })
  return useMemo(() => toPriorityCatalog(records), [records])
}

/** Among which priorities a task chooses that lies here. */
export const useTaskPriorities = (place: Parameters<typeof prioritiesForTask>[1]) =>
  prioritiesForTask(useTaskPriorityCatalog(), place)
