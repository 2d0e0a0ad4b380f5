import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/messaging/website-chat/functions.ts'

export const { readGatewayAddress } = callable(functions)
