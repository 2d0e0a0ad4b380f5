import { refusal } from '#server/core/errors.ts'

export const priceMissing = refusal(
  400,
  'PRICE_MISSING',
  'Say how much people pay, as a whole amount, or which field says so.',
)
export const conditionUnfinished = refusal(400, 'CONDITION_UNFINISHED', 'Fill in the blank first.')
export const optionGone = refusal(
  400,
  'OPTION_GONE',
  'A condition asks for “{0}”, which nobody can choose any more. Choose another option there.',
)
export const approverGone = refusal(
  400,
  'APPROVER_GONE',
  '{0} is not in this workspace any more. Choose somebody else who approves.',
)
export const noFormList = refusal(409, 'NO_FORM_LIST', 'Forms lie in form lists only.')
