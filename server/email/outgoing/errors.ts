import { refusal } from '#server/core/errors.ts'

export const emailBegun = refusal(409, 'EMAIL_BEGUN', 'This email is on its way already.')
