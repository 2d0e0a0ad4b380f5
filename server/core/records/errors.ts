import { refusal } from '#server/core/errors.ts'

export const lasts = refusal(
  409,
  'LASTS',
  'There is an official number in this. Only the workspace’s owner can delete it.',
)
export const holdsClosed = refusal(
  409,
  'HOLDS_CLOSED',
  'Something in this is open to others alone. It is deleted once its time is over.',
)
export const placeGone = refusal(409, 'PLACE_GONE', 'The place where this was is deleted too: restore that first.')
