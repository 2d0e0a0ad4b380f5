import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/assistant/functions.ts'

/** The server gives a model two minutes, and then says what came of it. */
const PATIENCE_MS = 130_000

const calls = callable(functions)
export const { stopAssistant, deleteAssistantSession, aiTaskConfirm } = calls

export const runAssistant: typeof calls.runAssistant = input =>
  calls.runAssistant({ __timeoutMs: PATIENCE_MS, ...input })

export const draftTaskDescription: typeof calls.draftTaskDescription = input =>
  calls.draftTaskDescription({ __timeoutMs: PATIENCE_MS, ...input })

export const confirmProposal = (proposal_id: string) =>
  calls.confirmProposal({ proposal_id, confirm: true, __timeoutMs: PATIENCE_MS })
