import { refusal } from '#server/core/errors.ts'

export const recordingClosed = refusal(
  400,
  'RECORDING_CLOSED',
  'This recording was closed before all of it had arrived. Save a copy.',
)
export const recordedAlready = refusal(409, 'RECORDED_ALREADY', 'This call is recorded already.')
