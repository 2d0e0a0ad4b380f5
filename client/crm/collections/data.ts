import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/collections/functions.ts'

export const {
  listCollections,
  sumCollections,
  savePromise,
  planCredit,
  listLatePromises,
  saveCommissionRule,
  previewCommission,
  saveProposal,
} = callable(functions)
