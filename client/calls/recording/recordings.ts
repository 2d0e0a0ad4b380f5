import { finishRecording } from '#client/calls/data.ts'
import { HAS_RECORDED } from '#client/calls/deviceKeys.ts'
import { createRecordings } from '#client/core/media/createRecordings.ts'

/** What this tab records of its call, and what waits on this device to be sent. */
export const callRecordings = createRecordings({
  name: 'ririda-recording',
  mark: HAS_RECORDED,
  purpose: 'call_recording',
  finish: ({ id, received, fileName, isCut }, durationMs) =>
    finishRecording({ recordingId: id, size: received, fileName, durationMs, isCut }),
})
