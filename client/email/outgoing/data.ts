import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/email/outgoing/functions.ts'

export const { cancelOutgoing, readDeliveryFacts, sendOutgoingNow } = callable(functions, {})
