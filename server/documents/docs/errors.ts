import { refusal } from '#server/core/errors.ts'

export const docChanged = refusal(
  409,
  'DOC_CHANGED',
  'Somebody else has saved this document in the meantime. Your text is still here.',
)
export const docCorrected = refusal(
  409,
  'DOC_CORRECTED',
  'This document was corrected, and stays as it is. Go on with its correction.',
)
export const docRegistered = refusal(
  409,
  'DOC_REGISTERED',
  'This has an official number, and stays as it is. Correct it to write another text.',
)
export const docNotRegistered = refusal(409, 'DOC_NOT_REGISTERED', 'Only what has an official number is corrected.')
export const noSuchTask = refusal(409, 'DOC_TASK_UNKNOWN', 'There is no task with this number, or you may not see it.')
export const reviewerOutside = refusal(409, 'DOC_REVIEWER_OUTSIDE', '{0} can not open this document. Share it first.')
export const approvalDecided = refusal(409, 'DOC_APPROVAL_DECIDED', 'This was decided already.')
