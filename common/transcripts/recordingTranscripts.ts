import type { RecordOf } from '#common/core/records.ts'
import type {} from '#common/recordings/records.ts'
import type { TranscriptSegment } from '#common/transcripts/transcriptTurnsFromRows.ts'

type Recording = Pick<RecordOf<'CallRecording'>, 'id' | 'created_date' | 'duration_ms'>

/** What was said in a recording. Words that were written down during the call belong to it if there is no other one. */
export const recordingTranscripts = (
  { id }: Recording,
  segments: readonly TranscriptSegment[],
  recordings: readonly Recording[],
) => segments.filter(({ recording_id }) => (recording_id ? recording_id === id : recordings.length <= 1))

/** Where in a recording something was said, in seconds, or null if it was before or after it. */
export function transcriptOffsetInRecording(
  { source, start_seconds, time }: TranscriptSegment,
  { created_date, duration_ms }: Recording,
) {
  if (source === 'OPENAI_STT') return start_seconds ?? null
  const offset = (time - Date.parse(created_date)) / 1000
  return offset < 0 || (duration_ms && offset > duration_ms / 1000) ? null : offset
}
