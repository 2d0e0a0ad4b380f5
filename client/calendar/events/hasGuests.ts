import { entities } from '#client/core/data/entities.ts'
import type { RecordOf } from '#common/core/records.ts'
import { meetingSeriesKey } from '#common/meetings/meetingSeriesKey.ts'

/** Whoever has dropped a meeting does not wait for longer to be asked. */
const now = { staleIfError: false, __timeoutMs: 3000 }

/** Whether anybody but its organizer hears of a new time of a meeting. Where that can't be found out, somebody may. */
export async function hasGuests(meeting: RecordOf<'Meeting'>) {
  const meeting_id = meetingSeriesKey(meeting)
  const found = await Promise.all([
    entities.MeetingParticipant.filter(
      { meeting_id, role: 'GUEST', status: ['INVITED', 'ACCEPTED'] },
      undefined,
      1,
      now,
    ),
    entities.Appointment.filter({ meeting_id: meeting.id }, undefined, 1, now), // whoever has booked it is no participant
  ]).catch(() => null)
  return !found || found.some(({ length }) => length > 0)
}
