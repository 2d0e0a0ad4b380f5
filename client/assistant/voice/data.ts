/*
 * Makes the server's voice and meeting functions callable from client code, each under its own
 * name.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/assistant/voice/functions.ts'

export const {
  createRealtimeCall,
  createMeetingRepresentativeRealtimeCall,
  saveMeetingRepresentativeTranscript,
  prepareMeetingRepresentative,
  takeMeetingJob,
  askOrlekIn,
  sendOrlekAway,
  sendOrlekAwayByLink,
} = callable(functions)
