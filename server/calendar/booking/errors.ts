import { refusal } from '#server/core/errors.ts'

export const bookingClosed = refusal(404, 'BOOKING_CLOSED', 'This booking page is not available.')
export const bookingBlocked = refusal(403, 'PUBLIC_SHARING_BLOCKED', 'The workspace owner allows no public links.')
export const slugTaken = refusal(
  409,
  'SLUG_TAKEN',
  'Another booking page has this address already. Please choose another one.',
)
export const tooManyPages = refusal(409, 'TOO_MANY_PAGES', 'You can have {0} booking pages at most.')
export const timeTaken = refusal(409, 'TIME_TAKEN', 'That time is no longer available. Please choose another.')
export const wrongHours = refusal(
  400,
  'WRONG_HOURS',
  'Choose some days, and hours in which at least one appointment has room.',
)
export const alreadyReserved = refusal(409, 'ALREADY_RESERVED', 'It is already reserved at that time.')
export const wrongReservation = refusal(
  400,
  'WRONG_RESERVATION',
  'A reservation ends after it starts, and lasts 31 days at most.',
)
