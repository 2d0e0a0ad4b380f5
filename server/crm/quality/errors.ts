import '#server/crm/quality/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const nothingProposed = refusal(
  400,
  'CRM_ENRICHMENT_EMPTY',
  'Propose another name, phone number or email address than the customer has.',
)
export const tooManyProposals = refusal(
  409,
  'CRM_ENRICHMENT_WAITS',
  'There are many proposals for this customer already. Somebody has to decide on them first.',
)
export const alreadyDecided = refusal(409, 'CRM_ENRICHMENT_DECIDED', 'Somebody has decided on this already.')
export const changedSince = refusal(
  409,
  'CRM_ENRICHMENT_CHANGED',
  'What this has changed was changed again since. Edit the customer instead.',
)
