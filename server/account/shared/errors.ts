import { refusal } from '#server/core/errors.ts'

export const signUpClosed = refusal(403, 'SIGN_UP_CLOSED', 'New accounts come by invitation here.')
