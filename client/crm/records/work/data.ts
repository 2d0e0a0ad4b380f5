import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/records/work/functions.ts'

export const { createConnectedWork } = callable(functions, {})
