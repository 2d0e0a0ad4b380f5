/*
 * Defines the refusals for hours that end too early, lie ahead or last too long.
 */
import { refusal } from '#server/core/errors.ts'

export const invalidTimeRange = refusal(400, 'INVALID_TIME_RANGE', 'The end must be after the start.')
export const timeNotOver = refusal(400, 'TIME_NOT_OVER', 'Time can only be logged once it is over.')
export const timeTooLong = refusal(400, 'TIME_TOO_LONG', 'A day has 24 hours.')
