import { entityRestClient } from '#client/core/data/entityRestClient.ts'

export const conflicts = {
  /** Whether somebody still has to choose between two versions of a task. */
  async hasOpen(workspaceId: string) {
    const options = { requestWorkspaceId: workspaceId, staleIfError: false }
    const query = { status: 'OPEN' } as const
    return (await entityRestClient.filter('ImportConflict', query, '-created_date', 1, options)).length > 0
  },
}
