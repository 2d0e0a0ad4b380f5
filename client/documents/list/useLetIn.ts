import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { listLetIn } from '#client/documents/data.ts'

const kinds = ['DocumentLibrary', 'DocumentFolder', 'DocumentEntry']

/** The folders and files of a workspace that the person finds in no library, because they were let into these alone. */
export const useLetIn = createSharedAnswers(
  (workspace_id: string) => listLetIn({ workspace_id, __fresh: true }),
  ({ entity }) => kinds.includes(entity),
)
