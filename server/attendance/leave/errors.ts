import { refusal } from '#server/core/errors.ts'

export const invalidLeaveRange = refusal(400, 'INVALID_LEAVE_RANGE', 'End time needs to be after start time.')
export const leaveInPast = refusal(400, 'LEAVE_IN_PAST', 'Enable “Allow past dates” before selecting an earlier day.')
export const leaveTooLong = refusal(400, 'LEAVE_TOO_LONG', 'Leave can last a year at most.')
export const leaveOverlaps = refusal(409, 'LEAVE_OVERLAPS', 'You have asked for leave at this time already.')
export const leaveWaits = refusal(429, 'LEAVE_WAITS', 'Too many of your requests are still waiting for an answer.')
export const leaveChanged = refusal(
  409,
  'LEAVE_CHANGED',
  'This request has changed in the meantime. Please look at it again.',
)
export const leaveDecided = refusal(409, 'LEAVE_DECIDED', 'This request is decided already.')
export const leaveBegun = refusal(409, 'LEAVE_BEGUN', 'This leave can not be changed any more.')
