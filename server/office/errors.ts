import { refusal } from '#server/core/errors.ts'

export const alreadyRegistered = refusal(409, 'ALREADY_REGISTERED', 'This has its official number already.')
export const alreadySent = refusal(409, 'ALREADY_SENT', 'This notice was sent already, as it was written first.')
export const codeInUse = refusal(409, 'CODE_IN_USE', 'Another unit has the code {0}.')
export const headNotAMember = refusal(409, 'NOT_A_MEMBER', 'Choose somebody who works in this workspace.')
export const holderNotAMember = refusal(
  409,
  'NOT_A_MEMBER',
  'Only active members of the workspace can hold a business role.',
)
export const loop = refusal(400, 'LOOP', 'A unit can not lie within itself.')
export const noRecipients = refusal(409, 'NO_RECIPIENTS', 'There is nobody in the company to receive this notice.')
export const notAllowed = refusal(403, 'NOT_ALLOWED', 'You may not use the series “{0}”.')
export const notEnabled = refusal(409, 'NOT_ENABLED', 'Turn on the organization under “Governance” first.')
export const numberedWhenIssued = refusal(
  409,
  'NUMBERED_WHEN_ISSUED',
  'A quotation gets its number on its own page, when somebody reserves one or issues it.',
)
export const postHeld = refusal(409, 'POST_HELD', 'Somebody still holds this business role.')
export const prefixInUse = refusal(409, 'PREFIX_IN_USE', 'The series “{0}” has this prefix already.')
export const reasonMissing = refusal(400, 'REASON_MISSING', 'Say why you change this series.')
export const seriesFull = refusal(409, 'SERIES_FULL', 'The series “{0}” has no numbers left.')
export const seriesNotForField = refusal(409, 'SERIES_UNAVAILABLE', 'This field takes no number of this series.')
export const seriesUnavailable = refusal(409, 'SERIES_UNAVAILABLE', 'The series “{0}” gives out no numbers now.')
export const wrongLimit = refusal(400, 'WRONG_LIMIT', 'The last number comes before the first.')
export const yearMissing = refusal(400, 'YEAR_MISSING', 'Numbers that begin anew each year need the year in them.')
