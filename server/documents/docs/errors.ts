import { refusal } from '#server/core/errors.ts'

export const docChanged = refusal(
  409,
  'DOC_CHANGED',
  'Somebody else has saved this document in the meantime. Your text is still here.',
)
export const noSuchTask = refusal(409, 'DOC_TASK_UNKNOWN', 'There is no task with this number, or you may not see it.')
export const reviewerOutside = refusal(409, 'DOC_REVIEWER_OUTSIDE', '{0} can not open this document. Share it first.')
export const approvalDecided = refusal(409, 'DOC_APPROVAL_DECIDED', 'This was decided already.')
