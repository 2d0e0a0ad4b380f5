import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/imports/functions.ts'

export const { startCrmImport, cancelCrmImport, decideImport, acceptImportRows, importCandidates, saveImportMapping } =
  callable(functions)
