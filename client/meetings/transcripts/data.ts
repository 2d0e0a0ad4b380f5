import { callable } from '#client/core/data/serverFunctions.ts'
import * as reports from '#common/assistant/meetings/functions.ts'
import * as recordings from '#common/recordings/functions.ts'
import * as functions from '#common/transcripts/functions.ts'

export const { setNotetaker, callTranscriptReady, callTranscribeTurn, callGenerateTranscript } = callable(functions)
export const { callRenameRecording } = callable(recordings)
export const { callRunMeetingAgent, callSuggestMeetingTurns } = callable(reports)
