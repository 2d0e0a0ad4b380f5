import { refusal } from '#server/core/errors.ts'

export const notClockedIn = refusal(409, 'NOT_CLOCKED_IN', 'You are not clocked in.')
export const okCheckinOff = refusal(409, 'OK_CHECKIN_OFF', 'The OK check-in is turned off in this workspace.')
export const invalidShift = refusal(400, 'INVALID_SHIFT', 'A shift ends after it starts, and lasts a day at most.')
export const shiftOverlaps = refusal(409, 'SHIFT_OVERLAPS', 'This person has a shift at this time already.')
export const onLeave = refusal(409, 'ON_LEAVE', 'This person is on approved leave at this time.')
export const needsSchedule = refusal(
  409,
  'SERVICE_CALENDAR_SOURCE_UNAVAILABLE',
  'Set the work schedule first: the online check goes by it.',
)
export const scheduleChanged = refusal(
  409,
  'SERVICE_CALENDAR_CHANGED',
  'The work schedule has changed in the meantime. Please look at it again.',
)
export const hrRequired = refusal(400, 'HR_REQUIRED', 'Choose at least one person for HR.')
export const notHere = refusal(400, 'PERSON_NOT_HERE', 'This person is not an active member of the workspace.')
