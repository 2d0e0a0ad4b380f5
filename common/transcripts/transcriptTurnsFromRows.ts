import { nameInCall } from '#common/calls/nameInCall.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

/** Something that was said, with its place in time and a name. */
export interface TranscriptSegment extends RecordOf<'CallTranscript'> {
  /** In milliseconds since 1970. */
  time: number
  speaker: string
}

type Participant = Pick<RecordOf<'CallParticipant'>, 'user_email' | 'user_name'>

/** What was said in a call, in the order in which it was said. */
export function transcriptTurnsFromRows(
  rows: readonly RecordOf<'CallTranscript'>[],
  participants: readonly Participant[],
  unknownSpeaker: string,
  language: Language,
): TranscriptSegment[] {
  const names = new Map(participants.map(person => [person.user_email, nameInCall(person, language)]))
  return rows
    .filter(({ text, status }) => text.trim() && status === 'READY')
    .map(row => {
      const { speaker_email, created_date, metadata: { captured_at, speaker_name, speaker_label } = {} } = row
      const user_email = speaker_email ?? ''
      const said = speaker_name && nameInCall({ user_email, user_name: speaker_name }, language)
      const speaker = said || names.get(user_email) || speaker_label || speaker_email
      return { ...row, time: Date.parse(captured_at ?? created_date), speaker: speaker || unknownSpeaker }
    })
    .sort((one, other) => one.time - other.time || (one.id < other.id ? -1 : 1))
}
