import { refusal } from '#server/core/errors.ts'

export const copyExists = refusal(409, 'EMAIL_COPY_EXISTS', 'There is a copy of this email in “{0}” already.')
export const tooManyCopies = refusal(409, 'EMAIL_TOO_MANY_COPIES', 'There are enough copies of this email.')
