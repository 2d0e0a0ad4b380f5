import { refusal } from '#server/core/errors.ts'

export const textTooLong = refusal(400, 'TEXT_TOO_LONG', '{0}')
