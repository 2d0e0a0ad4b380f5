import '#server/crm/forecasts/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const notYetObserved = refusal(400, 'CRM_NOT_OBSERVED', 'Nobody knows yet how deals will stand on that day.')
export const territoryGone = refusal(409, 'CRM_TERRITORY_GONE', 'This territory is not there any more.')
export const notClassified = refusal(409, 'CRM_DEAL_OVER', 'Only an open deal has a forecast category.')
export const targetChanged = refusal(
  409,
  'CRM_TARGET_CHANGED',
  'The target has changed since. Look at it again, and capture another snapshot.',
)
export const otherSnapshot = refusal(409, 'CRM_OTHER_SNAPSHOT', 'This snapshot was not captured for this target.')
export const adjustedMeanwhile = refusal(
  409,
  'CRM_ADJUSTED',
  'Somebody else has changed the manager estimate in the meantime.',
)
export const invoicesClosed = refusal(
  403,
  'CRM_INVOICES_CLOSED',
  'This target counts invoices of an accounting system that you may not read.',
)
