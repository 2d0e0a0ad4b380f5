import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/email/inbound/functions.ts'

export const { getTaskInboundAddress } = callable(functions)
