/*
 * Turns two modules of shared function definitions into what the search can call.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import * as ofCrm from '#common/crm/foundation/functions.ts'
import * as functions from '#common/search/functions.ts'

export const { universalSearch } = callable(functions)
export const { getCrmAccess } = callable(ofCrm, {})
