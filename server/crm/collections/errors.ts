import '#server/crm/collections/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const nothingOwed = refusal(409, 'CRM_NOTHING_OWED', 'Nothing is left to pay of this invoice.')
export const balanceChanged = refusal(
  409,
  'CRM_BALANCE_CHANGED',
  'The balance of this invoice has changed in the meantime. Please look at it again.',
)
export const previewChanged = refusal(
  409,
  'CRM_COMMISSION_CHANGED',
  'What this rule comes to has changed in the meantime. Please review it again.',
)
