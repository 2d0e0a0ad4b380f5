import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { listRoutedTasks } from '#client/interactions/work/data.ts'

const none: string[] = []
const useRouted = createSharedAnswers(
  (workspace_id: string) => (workspace_id ? listRoutedTasks({ workspace_id, __fresh: true }) : Promise.resolve(none)),
  ({ entity }) => entity === 'SharedTask',
)

/** By what the signed-in person finds the tasks that are theirs to do, in any of the fields `assignedFields`. */
export function useAssignedMarks(email: string) {
  const { answer = none } = useRouted(getActiveWorkspaceId())
  return [email, ...answer]
}

/** A connected workspace may not learn who has its task: then that names nobody, and only its id tells. */
export const assignedFields: ('assignee_emails' | 'id')[] = ['assignee_emails', 'id']

/** The same as a search, which is quicker for those who have no such tasks. */
export const assignedTo = (marks: readonly string[]) =>
  marks.length > 1
    ? { query: {}, where: [{ field: assignedFields, texts: [...marks] }] }
    : { query: { assignee_emails: marks[0] as never }, where: [] }
