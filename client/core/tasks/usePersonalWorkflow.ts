import { useRecords } from '#client/core/data/useRecords.ts'

/** The statuses of the person's own list, if they have changed them. */
export function usePersonalWorkflow({
  workspaceId,
  isWanted = true,
}: { workspaceId?: string; isWanted?: boolean } = {}) {
  const { records, ...state } = useRecords('PersonalWorkflow', isWanted ? { limit: 1 } : null, { workspaceId })
  return { ...state, workflow: records[0] }
}
