import { refusal } from '#server/core/errors.ts'

export const dealsOpen = refusal(
  409,
  'CRM_DEALS_OPEN',
  '“{0}” still has open deals: {1}. Close them first, or move them to another pipeline.',
)
export const keyInUse = refusal(409, 'CRM_KEY_IN_USE', 'The code {0} is taken. Choose another one.')
export const sameStages = refusal(400, 'CRM_SAME_STAGES', 'Two stages can not have the same code.')
export const stageInUse = refusal(
  409,
  'CRM_STAGE_IN_USE',
  'The stage “{0}” still has deals, archived ones included: {1}. Move them to another stage first.',
)
export const ticketsOpen = refusal(
  409,
  'CRM_TICKETS_OPEN',
  '“{0}” still has open tickets: {1}. Close them first, or move them to another queue.',
)
export const tooMany = refusal(409, 'CRM_TOO_MANY', 'There can be {0} of these at most.')
