import type { RecordOf } from '#common/core/records.ts'
import { filmStart } from '#common/recordings/filmStart.ts'
import type { TranscriptSegment } from '#common/transcripts/transcriptTurnsFromRows.ts'

type Recording = Pick<RecordOf<'CallRecording'>, 'id' | 'created_date' | 'started_at' | 'continues' | 'duration_ms'>

/** What was said in a recording. Words that were written down during the call belong to it if there is no other one. */
export const recordingTranscripts = (
  { id }: Recording,
  segments: readonly TranscriptSegment[],
  recordings: readonly Recording[],
) => segments.filter(({ recording_id }) => (recording_id ? recording_id === id : recordings.length <= 1))

/** Where in a recording something was said, in seconds, or null if it was before or after it. */
export function transcriptOffsetInRecording({ source, start_seconds, time }: TranscriptSegment, recording: Recording) {
  if (source === 'OPENAI_STT') return start_seconds ?? null
  const offset = (time - filmStart(recording)) / 1000
  const { duration_ms } = recording
  return offset < 0 || (duration_ms && offset > duration_ms / 1000) ? null : offset
}
