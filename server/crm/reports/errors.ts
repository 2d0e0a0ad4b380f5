import '#server/crm/reports/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const mayNotExport = refusal(409, 'CRM_REPORT_RECIPIENT', '{0} may not take data out of the CRM.')
export const tooManyReports = refusal(
  409,
  'CRM_REPORTS_FULL',
  'There is room for {0} report jobs with files or dates to come. Stop one or revoke its files first.',
)
export const reportGone = refusal(409, 'CRM_REPORT_GONE', 'This file has ended, or is not for you.')
