import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/operations/success/functions.ts'

export const { getCustomerSuccess } = callable(functions)
