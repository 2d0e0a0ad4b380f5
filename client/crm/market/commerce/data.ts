import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/market/commerce/functions.ts'

export const { saveCommerceConnection, associateStoreBuyer } = callable(functions)
