import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/calls/functions.ts'
import * as recordings from '#common/recordings/functions.ts'

export const {
  startCall,
  callAccept,
  callDecline,
  callEnd,
  callInvite,
  getCall,
  getIceServers,
  joinByLink,
  leaveByLink,
  getCallByLink,
  getIceServersByLink,
} = callable(functions, {})
export const { callStartRecording, addRecordingPart, callStopRecording, finishRecording } = callable(recordings, {})
