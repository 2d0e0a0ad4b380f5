import { refusal } from '#server/core/errors.ts'

export const repeatRuleConflict = refusal(
  409,
  'REPEAT_RULE_CONFLICT',
  'Somebody has changed this in the meantime. Please look at it again.',
)
