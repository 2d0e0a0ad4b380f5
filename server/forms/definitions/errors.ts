import { refusal } from '#server/core/errors.ts'

export const noFormList = refusal(409, 'NO_FORM_LIST', 'Forms lie in form lists only.')
