import type { RecordOf } from '#common/core/records.ts'

/** What somebody sees of a meeting who knows no more than its link. */
export interface PublicMeeting extends Pick<
  RecordOf<'Meeting'>,
  'title' | 'organizer_name' | 'start_at' | 'end_at' | 'duration_minutes' | 'timezone'
> {
  /** They begin without a sound of theirs. */
  isMuted: boolean
  /** It was ended for everybody, and this visitor can not open it again. */
  isClosed: boolean
}
