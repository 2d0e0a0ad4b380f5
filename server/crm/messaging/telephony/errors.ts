import '#server/crm/messaging/telephony/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const otherBridge = refusal(409, 'PBX_INSTANCE', 'Another bridge reports for this connection.')
export const bridgeClosed = refusal(409, 'PBX_DISABLED', 'This connection is disabled.')
export const heardAlready = refusal(409, 'PBX_REPEATED', 'This has been said already.')
export const noRecording = refusal(409, 'PBX_RECORDING', 'Recordings are not taken from here.')
export const recordingOver = refusal(409, 'PBX_RECORDING_OVER', 'This recording cannot be heard any more.')
export const notTheirNumber = refusal(
  409,
  'PBX_CALLER',
  'This number does not belong to the customer of the record. Please say why it is right.',
)
export const cannotCall = refusal(409, 'PBX_EXTENSION', 'You have no extension there any more.')
export const callStopped = refusal(409, 'PBX_STOPPED', 'This customer does not want to be called.')
export const callRunning = refusal(409, 'PBX_RUNNING', 'Somebody is calling for this record right now.')
export const callTaken = refusal(409, 'PBX_TAKEN', 'The telephone rings already.')
export const callNoted = refusal(409, 'PBX_NOTED', 'This call has its note already, or is not over yet.')
