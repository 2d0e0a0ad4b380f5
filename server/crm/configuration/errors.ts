import { refusal } from '#server/core/errors.ts'

export const keyInUse = refusal(409, 'CRM_KEY_IN_USE', 'The code {0} is taken. Choose another one.')
export const sameStages = refusal(400, 'CRM_SAME_STAGES', 'Two stages can not have the same code.')
export const tooMany = refusal(409, 'CRM_TOO_MANY', 'There can be {0} of these at most.')
