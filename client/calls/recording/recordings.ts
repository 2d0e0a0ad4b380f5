import { finishRecording } from '#client/calls/data.ts'
import { HAS_RECORDED } from '#client/calls/deviceKeys.ts'
import { bytesOf, createRecordings } from '#client/core/media/createRecordings.ts'

interface RecordingFacts {
  /** When the server has made it, by the clock of this device. */
  madeAt: number
}

/** What this tab records of its call, and what waits on this device to be sent. */
export const callRecordings = createRecordings<RecordingFacts | undefined>({
  name: 'ririda-recording',
  mark: HAS_RECORDED,
  purpose: 'call_recording',
  finish(recording, durationMs) {
    const { id, fileName, isCut, startedAt, facts } = recording
    const delayMs = facts && Math.max(0, startedAt - facts.madeAt)
    return finishRecording({ recordingId: id, size: bytesOf(recording), fileName, durationMs, delayMs, isCut })
  },
})

/** Ends a recording of which there is no film. `isCut`: it goes on in another one. */
export const endEmpty = (recordingId: string, isCut?: boolean) =>
  finishRecording({ recordingId, size: 0, durationMs: 0, fileName: 'call.webm', isCut })

/** The page may have been gone before the film began, so that nothing waits here. */
export async function endIfEmpty(recordingId: string) {
  if (!(await callRecordings.has(recordingId))) await endEmpty(recordingId, true)
}
