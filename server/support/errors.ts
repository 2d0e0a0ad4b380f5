import { refusal } from '#server/core/errors.ts'

export const accessAsked = refusal(409, 'ACCESS_ASKED', 'The customer has not answered the last request yet.')
export const accessEnded = refusal(403, 'ACCESS_ENDED', 'The customer does not allow this any more.')
export const accessSettled = refusal(409, 'ACCESS_SETTLED', 'This request for access has already been settled.')
export const categoryExists = refusal(409, 'CATEGORY_EXISTS', 'There is a category with this identifier already.')
export const noStaff = refusal(409, 'NO_STAFF', 'Nobody answers questions on this server yet.')
export const notSettled = refusal(409, 'SUPPORT_NOT_SETTLED', 'This question is not settled yet.')
export const notVerified = refusal(409, 'NOT_VERIFIED', 'This person has to verify their email address first.')
