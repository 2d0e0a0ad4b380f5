import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/commercial/functions.ts'

export const { saveQuoteVersion, getQuoteOutput } = callable(functions)
