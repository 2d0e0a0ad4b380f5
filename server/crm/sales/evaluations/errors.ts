import '#server/crm/sales/evaluations/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const evaluationOver = refusal(
  409,
  'CRM_EVALUATION_OVER',
  'Something has changed since this was evaluated. Evaluate it again.',
)
