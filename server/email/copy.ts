import { EMAIL_ERRORS } from '#common/email/errorCodes.ts'
import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy(Object.fromEntries(Object.values(EMAIL_ERRORS).map(([english, ...others]) => [english, others])))
