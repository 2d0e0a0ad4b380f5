/*
 * Makes the shared routing functions callable from the client, under the same names.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/sales/routing/functions.ts'

export const { configureServiceRoute, listRoutings, evaluateRouting, applyRouting } = callable(functions)
