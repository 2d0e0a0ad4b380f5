/*
 * Makes the server functions for the assistant's settings and for meeting jobs callable from the
 * client, grouped by their source module.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import * as settings from '#common/assistant/settings/functions.ts'
import * as attendance from '#common/assistant/voice/functions.ts'

export const {
  updateAssistantPreferences,
  assistantScopeOptions,
  dailyBriefing,
  preparationMeetings,
  meetingPreparation,
  updateMeetingPreparation,
} = callable(settings)

export const { meetingJobs, retryMeetingJob } = callable(attendance)
