import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/office/functions.ts'

/** The organization of a workspace: its chart, its numbering series and its register. */
export const organizationApi = callable(functions)
