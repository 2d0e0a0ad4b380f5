import '#server/crm/governance/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const changePublished = refusal(409, 'CRM_CHANGE_PUBLISHED', 'Some of these changes are published already.')
export const simulatedOther = refusal(
  409,
  'CRM_SIMULATED_OTHER',
  'What you have simulated has changed since. Look at the new simulation, and publish that.',
)
