import '#server/crm/records/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const recordArchived = refusal(409, 'CRM_RECORD_ARCHIVED', 'This is archived. Restore it to change it.')
