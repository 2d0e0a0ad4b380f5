import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/email/compose/functions.ts'

export const { listRecordRecipients } = callable(functions)
