import { endCallsOf } from '#server/calls/shared/endCallsOf.ts'
import type { Changing } from '#server/core/feature.ts'
import { keyOf, listInvited, listSeries, takeOwn } from '#server/meetings/series.ts'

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
  const own = c.systemIn('')
  const others = (await listSeries(own, meeting)).filter(({ id }) => id !== meeting_id)
  const [next] = others
  if (next && keyOf(meeting) === meeting_id) {
    const invited = await listInvited(own, meeting)
    for (const { id } of others) await own.update('Meeting', id, { series_master_id: next.id })
    for (const { id } of invited) await own.update('MeetingParticipant', id, { meeting_id: next.id })
  }
  await own.remove('Meeting', meeting_id)
  return {}
}
