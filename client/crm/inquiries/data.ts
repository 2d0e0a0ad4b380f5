import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/inquiries/functions.ts'

export const inquiries = callable(functions)
