/*
 * Wraps the shared visit functions with `callable`, for the review dialog.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/market/visits/functions.ts'

export const { saveFieldVisit } = callable(functions)
