import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/messaging/channels/functions.ts'

export const { saveChannel, saveGateway, fetchMessageFile } = callable(functions)
