import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useSurroundings } from '#client/core/tasks/useSurroundings.ts'
import { allPriorities, prioritiesForTask, toPriorityCatalog } from '#common/tasks/priorities.ts'

/** The priority lists of a workspace, and which places have one of their own. They follow what others change. */
export function useTaskPriorityCatalog(workspaceId?: string) {
  const { records } = useRecords('PriorityWorkflow', {}, { workspaceId, isWhole: true })
  const { priorities } = useSurroundings(workspaceId)
  return useMemo(() => toPriorityCatalog([...records, ...priorities]), [records, priorities])
}

/** All of a workspace in one list: see `allPriorities`. */
export function useAllTaskPriorities(workspaceId?: string) {
  const catalog = useTaskPriorityCatalog(workspaceId)
  return useMemo(() => allPriorities(catalog), [catalog])
}

/** Among which priorities a task chooses that lies here. */
export const useTaskPriorities = (place: Parameters<typeof prioritiesForTask>[1]) =>
  prioritiesForTask(useTaskPriorityCatalog(), place)
