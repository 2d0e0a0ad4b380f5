import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { findSharedWithGroups } from '#client/sharing/data.ts'

const none: string[] = []
const useGroupTasks = createSharedAnswers(
  (workspace_id: string) =>
    workspace_id ? findSharedWithGroups({ workspace_id, __fresh: true }) : Promise.resolve(none),
  ({ entity }) => ['EntityAccess', 'Team', 'WorkspaceMembership'].includes(entity),
)

/** By what the signed-in person finds the tasks that somebody has shared with them, or with a team or the role of theirs. */
export const useSharedMarks = (email: string) => [email, ...(useGroupTasks(useActiveWorkspaceId()).answer ?? none)]
