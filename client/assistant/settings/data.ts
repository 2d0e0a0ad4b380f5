import { callable } from '#client/core/data/serverFunctions.ts'
import * as controls from '#common/assistant/controls/functions.ts'
import * as attendance from '#common/assistant/voice/functions.ts'

export const {
  updateAssistantPreferences,
  assistantScopeOptions,
  assistantState,
  dailyBriefing,
  preparationMeetings,
  meetingPreparation,
  updateMeetingPreparation,
} = callable(controls)

export const { meetingJobs, retryMeetingJob } = callable(attendance)
