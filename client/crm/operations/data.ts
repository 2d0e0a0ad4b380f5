import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/operations/functions.ts'

export const { getAgentQueue, listCustomerReplies, serviceAction, servicePreview } = callable(functions)
