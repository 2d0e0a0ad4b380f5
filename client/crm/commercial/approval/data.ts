import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import * as functions from '#common/crm/commercial/approval/functions.ts'

export const {
  readiness,
  publishPolicy,
  reviewPolicy,
  requestApproval,
  decideApproval,
  reserveNumber,
  issueQuotation,
  voidNumber,
  noteQuoteAnswer,
  ...others
} = callable(functions)

export const cancelApprovalNow = asRequest('CRM_QUOTE_APPROVAL', others.cancelApproval, ({ request_id }) => ({
  subject: request_id,
}))
