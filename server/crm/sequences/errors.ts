import '#server/crm/sequences/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const leadOver = refusal(409, 'CRM_LEAD_OVER', 'Only a lead on which somebody still works can be enrolled.')
export const alreadyEnrolled = refusal(409, 'CRM_ALREADY_ENROLLED', 'This lead is in this sequence already.')
export const sequenceUnfit = refusal(
  409,
  'CRM_SEQUENCE_UNFIT',
  'This sequence does not fit this lead: its conditions are not met.',
)
