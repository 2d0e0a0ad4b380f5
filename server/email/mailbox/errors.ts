import { refusal } from '#server/core/errors.ts'

export const labelExists = refusal(409, 'EMAIL_LABEL_EXISTS', 'There is a label named “{0}” already.')
export const tooManyLabels = refusal(409, 'EMAIL_TOO_MANY_LABELS', 'A mailbox has {0} labels at most.')
