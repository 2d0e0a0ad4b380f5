import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/exports/functions.ts'

export const { previewExport, downloadExport } = callable(functions)
