import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/messaging/mail/functions.ts'

export const { saveParticipant, retireParticipant, connectEmail, findSender, listMailReaders } = callable(functions)
