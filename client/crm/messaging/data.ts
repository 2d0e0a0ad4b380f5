import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/messaging/functions.ts'

export const {
  answerPortalCase,
  listPortalAccounts,
  listPortalCases,
  openPortalCase,
  readPortalCase,
  replyToPortalCase,
  revokePortalCase,
  savePortalIntake,
  sharePortalCase,
} = callable(functions)
