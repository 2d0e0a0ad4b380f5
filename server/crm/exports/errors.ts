import '#server/crm/exports/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const exportChanged = refusal(
  409,
  'CRM_EXPORT_REVIEW_CHANGED',
  'The rows or your access have changed. Review the export again.',
)
export const exportIncomplete = refusal(
  409,
  'CRM_EXPORT_INCOMPLETE',
  'There are too many customers to find out who belongs to this segment.',
)
export const exportTooLong = refusal(
  409,
  'CRM_EXPORT_EVALUATION_LIMIT',
  'This is more than {0} rows. A report job makes longer files.',
)
export const nothingToExport = refusal(403, 'CRM_EXPORT_ACCESS_DENIED', 'You cannot export any of these fields.')
export const snapshotTooWide = refusal(
  409,
  'CRM_SNAPSHOT_TOO_WIDE',
  'Another workspace takes {0} of your own fields with its products at most. Choose fewer columns.',
)
