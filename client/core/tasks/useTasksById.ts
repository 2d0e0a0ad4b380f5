import { useRecords } from '#client/core/data/useRecords.ts'

/** Those of these tasks that lie in a workspace and are open to the person. */
export const useTasksById = (ids: readonly string[], workspaceId?: string) =>
  useRecords('Task', ids.length ? { query: { id: [...ids] }, projection: 'task_list', limit: 100 } : null, {
    workspaceId,
    isWhole: true,
  })
