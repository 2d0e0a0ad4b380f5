import { useAnswer } from '#client/core/data/useAnswer.ts'
import { searchWorkspacesToBlock } from '#client/interactions/data.ts'

/** The workspaces that are blocked already: a search without words finds these. */
export const useBlockedNames = (workspace_id: string) =>
  useAnswer(
    () => searchWorkspacesToBlock({ workspace_id, query: '' }),
    ({ entity }) => entity === 'InteractionSettings',
    workspace_id,
  ).answer ?? []
