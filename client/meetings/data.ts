import { callable } from '#client/core/data/serverFunctions.ts'
import { leaveBetween as readLeave } from '#common/attendance/leave/functions.ts'
import * as functions from '#common/meetings/functions.ts'

export const { scheduleMeeting, openMeeting, updateMeeting, answerMeeting, deleteMeeting, closeMeetingRoom } = callable(
  functions,
  {},
)
export const { leaveBetween } = callable({ leaveBetween: readLeave })
