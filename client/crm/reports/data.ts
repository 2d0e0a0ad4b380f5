import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import * as functions from '#common/crm/reports/functions.ts'

const calls = callable(functions)
export const {
  saveReportJob,
  stopReportJob,
  downloadReport,
  listReportRecipients,
  historicalQuery,
  historicalRecords,
} = calls

export const revokeReport = asRequest('REPORT_REVOKE', calls.revokeReport, ({ file_id }) => ({ subject: file_id }))
