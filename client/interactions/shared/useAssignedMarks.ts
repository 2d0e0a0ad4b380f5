import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { listRoutedTasks } from '#client/interactions/work/data.ts'

const none: string[] = []
const useRouted = createSharedAnswers(
  async (workspaceIds: string) => {
    const ids = workspaceIds.split(' ').filter(Boolean)
    // One that does not let them ask keeps back nothing of the others.
    const answers = await Promise.allSettled(ids.map(workspace_id => listRoutedTasks({ workspace_id, __fresh: true })))
    return answers.flatMap(answer => (answer.status === 'fulfilled' ? answer.value : []))
  },
  ({ entity }) => entity === 'SharedTask',
)

/** By what the signed-in person finds the tasks that are theirs to do, in any of the fields `assignedFields`: here, or in these workspaces. */
export function useAssignedMarks(email: string, workspaceIds = [getActiveWorkspaceId()]) {
  const { answer = none } = useRouted(workspaceIds.join(' '))
  return [email, ...answer]
}
