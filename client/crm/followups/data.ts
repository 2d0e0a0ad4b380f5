import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/followups/functions.ts'

export const {
  activateEventConnection,
  applyServiceMacro,
  getRuleQuota,
  listServiceMacros,
  removeEventConnection,
  saveEventConnection,
} = callable(functions)
