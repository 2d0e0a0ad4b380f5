import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/assistant/meetings/functions.ts'
import * as transcripts from '#common/transcripts/functions.ts'

export const { meetingAction, sendMeetingReport, scheduleMeetingSummary, meetingEvidence, proposeMeetingFollowUp } =
  callable(functions)

export const { setNotetaker } = callable(transcripts)
