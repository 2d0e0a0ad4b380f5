import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/email/policies/functions.ts'

export const { listForwardingTargets, listQuarantine, readMailboxPolicies } = callable(functions, {})
