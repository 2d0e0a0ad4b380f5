import { EMAIL_ERRORS, type EmailErrorCode } from '#common/email/errorCodes.ts'
import { Refusal, refusal } from '#server/core/errors.ts'

const codes = Object.keys(EMAIL_ERRORS) as EmailErrorCode[]
const refusals = Object.fromEntries(codes.map(code => [code, refusal(409, code, EMAIL_ERRORS[code][0])]))

/** Refuses with one of the sentences that people also read where nobody waited for an answer. */
export const emailRefusal = (code: EmailErrorCode) => refusals[code]!()

/** Which of them it is, if it is one. */
export const emailCodeOf = (error: unknown) =>
  error instanceof Refusal && error.code in EMAIL_ERRORS ? (error.code as EmailErrorCode) : undefined
