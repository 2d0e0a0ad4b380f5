import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/commercial/approval/functions.ts'

export const {
  readiness,
  publishPolicy,
  requestApproval,
  decideApproval,
  cancelApproval,
  reserveNumber,
  issueQuotation,
  voidQuotation,
  noteQuoteAnswer,
} = callable(functions)
