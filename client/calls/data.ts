import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/calls/functions.ts'
import * as recordings from '#common/recordings/functions.ts'

export const {
  startCall,
  callAccept,
  callDecline,
  callEnd,
  callSay,
  callInvite,
  getCall,
  listOwnCalls,
  getIceServers,
  joinByLink,
  leaveByLink,
  sayByLink,
  getCallByLink,
  getIceServersByLink,
} = callable(functions, {})
export const {
  callStartRecording,
  callStopRecording,
  finishRecording,
  recordByLink,
  stopRecordingByLink,
  finishRecordingByLink,
} = callable(recordings, {})
