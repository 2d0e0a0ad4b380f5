import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import type { RecordOf } from '#common/core/records.ts'
import { meetingSeriesKey } from '#common/meetings/meetingSeriesKey.ts'

/** What the signed-in person has answered to these meetings, as far as they were asked. */
export function useMeetingAnswers(meetings: readonly RecordOf<'Meeting'>[]) {
  const email = useAuth().user?.email.toLowerCase() ?? ''
  const keys = [...new Set(meetings.map(meetingSeriesKey))]
  const own = useRecords('MeetingParticipant', keys.length ? { query: { user_email: email, meeting_id: keys } } : null)
  return {
    answerOf: (meeting: RecordOf<'Meeting'>) =>
      own.records.find(({ meeting_id }) => meeting_id === meetingSeriesKey(meeting))?.status,
    isLoading: own.isLoading && !own.records.length,
  }
}
