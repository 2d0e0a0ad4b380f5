import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/records/list/functions.ts'

export const { assignRecords, saveSavedView, deleteSavedView } = callable(functions)
