import { refusal } from '#server/core/errors.ts'

export const alreadyDone = refusal(409, 'FORM_WORK_DONE', 'This was done or cancelled already.')
export const fieldAssigned = refusal(409, 'FIELD_DONE', 'This field was filled in already.')
export const noForwarding = refusal(403, 'NO_FORWARDING', 'You may not forward this referral.')
export const noRecipient = refusal(400, 'NO_RECIPIENT', 'Choose who receives it.')
export const notAboveYours = refusal(403, 'NOT_CLEARED', 'You can not classify a letter above your own clearance.')
export const noSuchField = refusal(400, 'NO_SUCH_FIELD', 'This form has no such field.')
export const notAMember = refusal(409, 'NOT_A_MEMBER', '{0} does not belong to this workspace.')
export const notCleared = refusal(403, 'NOT_CLEARED', '{0} is not cleared for this letter.')
export const notRevisable = refusal(403, 'FIELD_CLOSED', 'You may not change “{0}”.')
export const notRegistered = refusal(
  409,
  'NOT_REGISTERED',
  'Only what has an official number is corrected. Revise the answers instead.',
)
export const positionVacant = refusal(409, 'POSITION_VACANT', 'Nobody holds the position “{0}”.')
export const reasonMissing = refusal(400, 'REASON_MISSING', 'Say why you reject this.')
export const responseCorrected = refusal(
  409,
  'RESPONSE_CORRECTED',
  'This response was corrected, and stays as it is. Go on with its correction.',
)
export const responseRevised = refusal(
  409,
  'RESPONSE_REVISED',
  'The response has changed in the meantime. Please look at it again.',
)
export const unitWithoutHead = refusal(409, 'UNIT_WITHOUT_HEAD', 'Nobody leads the unit “{0}”.')
