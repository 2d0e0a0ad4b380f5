import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/assistance/functions.ts'

/** A model takes its time, and the server waits nearly as long for it. */
const PATIENCE_MS = 130_000

const calls = callable(functions)
export const { reviewAssistance } = calls

export const askAssistance: typeof calls.askAssistance = input =>
  calls.askAssistance({ __timeoutMs: PATIENCE_MS, ...input })
