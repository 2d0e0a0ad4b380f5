import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { findReadOnlyLists } from '#client/sharing/data.ts'

const none: string[] = []
const useLists = createSharedAnswers(
  (workspace_id?: string) => findReadOnlyLists({ workspace_id, __fresh: true }),
  ({ entity }) => entity === 'List',
)

/** The lists of a workspace into which the signed-in person may put no task, for screens that ask where one is to go. */
export const useReadOnlyLists = (workspace_id?: string) => useLists(workspace_id).answer ?? none
