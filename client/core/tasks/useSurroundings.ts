import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import * as functions from '#common/workflows/functions.ts'
import type { Surroundings } from '#common/workflows/functions.ts'

const { readSurroundings } = callable(functions)
const nothing: Surroundings = { spaces: [], folders: [], fields: [], priorities: [] }
const useShared = createSharedAnswers(
  async (workspace_id: string) => (workspace_id ? readSurroundings({ workspace_id, __fresh: true }) : nothing),
  ({ entity }) => ['Space', 'Folder', 'List'].includes(entity),
)

/** What tasks go by that stands in places which the person does not reach, although they reach these tasks. */
export function useSurroundings(workspaceId?: string | null, isWanted = true) {
  const active = useActiveWorkspaceId()
  return useShared(isWanted ? (workspaceId ?? active) : '').answer ?? nothing
}
