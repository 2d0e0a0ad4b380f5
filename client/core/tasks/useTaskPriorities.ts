import { useMemo } from 'react'
import { useOptionalWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useSurroundings } from '#client/core/tasks/useSurroundings.ts'
import { allPriorities, prioritiesForTask, toPriorityCatalog } from '#common/tasks/priorities.ts'

/**
 * The priority lists of a workspace, and which places have one of their own. They follow what others change. If none is named, it is the
 * one in which the place lies that is shown around.
 */
export function useTaskPriorityCatalog(named?: string | null) {
  const around = useOptionalWorkspaceAccess()?.workspace?.id
  const workspaceId = named ?? around ?? undefined
  const { records } = useRecords('PriorityWorkflow', {}, { workspaceId, isWhole: true })
  const { priorities } = useSurroundings(workspaceId)
  return useMemo(() => toPriorityCatalog([...records, ...priorities]), [records, priorities])
}

/** All of a workspace in one list: see `allPriorities`. */
export function useAllTaskPriorities(workspaceId?: string) {
  const catalog = useTaskPriorityCatalog(workspaceId)
  return useMemo(() => allPriorities(catalog), [catalog])
}

type Place = Parameters<typeof prioritiesForTask>[1] & { workspace_id?: string | null }

/** Among which priorities a task chooses that lies here. */
export const useTaskPriorities = (place: Place) => prioritiesForTask(useTaskPriorityCatalog(place.workspace_id), place)
