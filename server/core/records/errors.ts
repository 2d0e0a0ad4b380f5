import { refusal } from '#server/core/errors.ts'

export const placeGone = refusal(409, 'PLACE_GONE', 'The place where this was is deleted too: restore that first.')
