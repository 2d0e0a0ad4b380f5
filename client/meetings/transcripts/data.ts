import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/transcripts/functions.ts'

export const { setNotetaker, callTranscriptReady, callTranscribeTurn } = callable(functions)
