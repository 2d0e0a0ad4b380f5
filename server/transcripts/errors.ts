import { refusal } from '#server/core/errors.ts'

export const notNotetaker = refusal(409, 'NOT_NOTETAKER', 'Somebody else writes this call down.')
export const notSaved = refusal(409, 'NOT_SAVED', 'The recording is not there yet.')
