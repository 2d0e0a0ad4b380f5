import { refusal } from '#server/core/errors.ts'

export const recordedAlready = refusal(409, 'RECORDED_ALREADY', 'This call is recorded already.')
