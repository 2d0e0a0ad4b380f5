import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/assistant/meetings/functions.ts'

export const { meetingAction, sendMeetingReport, scheduleMeetingSummary, meetingEvidence, proposeMeetingFollowUp } =
  callable(functions)
