import type { TranscriptSegment } from '#common/transcripts/transcriptTurnsFromRows.ts'

/** What somebody has said without anybody else between. It begins with its first segment, and is called like that. */
export interface TranscriptTurn extends TranscriptSegment {
  segments: TranscriptSegment[]
}

const LONGEST_TURN_MS = 90_000
/** They may overlap a little. */
const OVERLAP_MS = 1_000
const LONGEST_PAUSE_MS = 6_000
/** Where nobody knows how long the first one was. */
const LONGEST_STEP_MS = 12_000

function isSameSpeakerRun(earlier: TranscriptSegment, later: TranscriptSegment) {
  const isSamePlace =
    earlier.call_id === later.call_id &&
    earlier.source === later.source &&
    (earlier.recording_id ?? '') === (later.recording_id ?? '')
  if (!isSamePlace || (earlier.speaker_email ?? '') !== (later.speaker_email ?? '')) return false
  if (earlier.speaker_email) return true
  // Voices without a name are told apart only within one piece of a recording.
  const [one, other] = [earlier.metadata ?? {}, later.metadata ?? {}]
  return (
    !!earlier.recording_id &&
    !!one.speaker_label &&
    one.speaker_label === other.speaker_label &&
    one.recording_segment_id === other.recording_segment_id &&
    one.recording_segment_index === other.recording_segment_index
  )
}

function lengthOf({ start_seconds: start, end_seconds: end }: TranscriptSegment) {
  return typeof start === 'number' && typeof end === 'number' && end >= start ? (end - start) * 1000 : undefined
}

export function groupTranscriptSegments(segments: readonly TranscriptSegment[]) {
  const turns: TranscriptTurn[] = []
  for (const segment of segments) {
    const turn = turns.at(-1)
    const last = turn?.segments.at(-1)
    if (turn && last && isSameSpeakerRun(last, segment)) {
      const length = lengthOf(last)
      const pause = segment.time - last.time - (length ?? 0)
      const isClose = pause >= -OVERLAP_MS && pause <= (length === undefined ? LONGEST_STEP_MS : LONGEST_PAUSE_MS)
      if (isClose && segment.time - turn.time < LONGEST_TURN_MS) {
        turn.segments.push(segment)
        turn.text += ` ${segment.text}`
        continue
      }
    }
    turns.push({ ...segment, segments: [segment] })
  }
  return turns
}
