import '#server/crm/market/visits/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const visitSaved = refusal(
  409,
  'CRM_VISIT_SAVED',
  'This visit is a task already. You can remove it from your journal.',
)
