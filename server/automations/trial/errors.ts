import { refusal } from '#server/core/errors.ts'

export const nothingUnderstood = refusal(
  409,
  'AUTOMATION_NOT_UNDERSTOOD',
  'No rule could be made of this. Say what happens, and what should be done then.',
)
