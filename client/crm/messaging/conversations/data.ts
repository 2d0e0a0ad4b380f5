import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/messaging/conversations/functions.ts'

export const { answerConversation, cancelCrmMessage } = callable(functions)
