import type { SearchOf } from '#common/core/search.ts'
import { meetingSeriesKey } from '#common/meetings/meetingSeriesKey.ts'
import type { Narrowed } from '#server/assistant/narrowed.ts'
import type { Reading } from '#server/core/feature.ts'

/** The meetings that the caller holds or is invited to, in the order of their beginning, without those they have declined. */
export async function listOwnMeetings(
  { caller }: Pick<Reading, 'caller'>,
  reads: Pick<Narrowed, 'list'>,
  search: SearchOf<'Meeting'>,
) {
  const [meetings, answers] = await Promise.all([
    reads.list('Meeting', { sort: 'start_at', ...search }),
    reads.list('MeetingParticipant', { query: { user_email: caller.email, status: 'DECLINED' } }),
  ])
  const declined = new Set(answers.map(({ meeting_id }) => meeting_id))
  return meetings.filter(
    meeting =>
      (meeting.organizer_email === caller.email || meeting.member_emails.includes(caller.email)) &&
      !declined.has(meetingSeriesKey(meeting)),
  )
}
