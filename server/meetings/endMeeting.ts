import { meetingSeriesKey } from '#common/meetings/meetingSeriesKey.ts'
import { endCallsOf } from '#server/calls/shared/endCallsOf.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { remindAll } from '#server/meetings/remindAll.ts'
import { listInvited, listSeries, takeOwn } from '#server/meetings/shared/series.ts'
import { releaseEvent } from '#server/meetings/sprintEvents.ts'
import { forget, tellOfEnd } from '#server/meetings/tellInvited.ts'

/** Nobody comes in by the link until its organizer opens the meeting again. */
export async function closeMeetingRoom({ meeting_id }: { meeting_id: string }, c: Changing) {
  const meeting = await takeOwn(c, meeting_id)
  await endCallsOf(c, meeting)
  await c.systemIn('').update('Meeting', meeting_id, { closed_at: new Date().toISOString() })
  return {}
}

/** Deletes this one meeting. What belongs to its whole series goes on with the others. */
export async function deleteMeeting({ meeting_id }: { meeting_id: string }, c: Changing) {
  const meeting = await takeOwn(c, meeting_id)
  await endCallsOf(c, meeting)
  await releaseEvent(c, meeting)
  const own = c.systemIn('')
  const invited = await listInvited(own, meeting)
  const emails = invited.flatMap(({ user_email }) => (user_email === c.caller.email ? [] : user_email))
  await tellOfEnd(c, { ...meeting, recurrence: null, series_id: null, series_master_id: null }, emails)

  const others = (await listSeries(own, meeting)).filter(({ id }) => id !== meeting_id)
  const [next] = others
  if (next) {
    if (meetingSeriesKey(meeting) === meeting_id) {
      for (const { id } of others) await own.update('Meeting', id, { series_master_id: next.id })
      for (const { id } of invited) await own.update('MeetingParticipant', id, { meeting_id: next.id })
    }
    await remindAll(c, next)
  } else {
    const people = await findPeople(c.queries, [c.caller.email, ...emails])
    for (const { id } of people) await forget(c, id, meeting)
  }
  await own.remove('Meeting', meeting_id)
  return {}
}
