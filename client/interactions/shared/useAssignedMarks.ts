import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { listRoutedTasks } from '#client/interactions/work/data.ts'

const none: string[] = []

/** A workspace that does not let them ask keeps back nothing of the others. */
const listRouted = (workspace_id: string) =>
  listRoutedTasks({ workspace_id, __fresh: true }).catch((error: unknown) => {
    if (isRefusedAccess(error)) return none
    throw error
  })
const useRouted = createSharedAnswers(
  async (workspaceIds: string) => (await Promise.all(workspaceIds.split(' ').filter(Boolean).map(listRouted))).flat(),
  ({ entity }) => entity === 'SharedTask',
)

/** By what the signed-in person finds the tasks that are theirs to do, in any of the fields `assignedFields`: here, or in these workspaces. */
export function useAssignedMarks(email: string, workspaceIds = [getActiveWorkspaceId()]) {
  const { answer = none } = useRouted(workspaceIds.join(' '))
  return [email, ...answer]
}
