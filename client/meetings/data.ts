import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/meetings/functions.ts'

export const { scheduleMeeting, openMeeting, updateMeeting, answerMeeting, deleteMeeting, closeMeetingRoom } = callable(
  functions,
  {},
)
