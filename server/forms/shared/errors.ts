import { refusal } from '#server/core/errors.ts'

export const formClosed = refusal(409, 'FORM_CLOSED', 'This form takes no answers now.')
