import { randomUUID } from 'node:crypto'
import { GUEST } from '#common/calls/guests.ts'
import type { RecordOf } from '#common/core/records.ts'
import { enterMeeting } from '#server/calls/shared/enterMeeting.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import { findSession } from '#server/core/accounts/sessions.ts'
import { Refusal, wrongInput } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { admit } from '#server/meetings/audience.ts'
import type { Linked } from '#server/meetings/links.ts'
import { listInvited } from '#server/meetings/shared/series.ts'

/** Who is there, as their session says. Guests have a name, and an identity that only the server gives. */
async function findVisitor({ queries, origin }: Reading, displayName: string) {
  const session = origin.token ? await findSession(queries, origin.token).catch(() => undefined) : undefined
  if (session) {
    const [person] = await findPeople(queries, [session.email])
    return { account: session.account, email: session.email, name: person?.full_name || session.email }
  }
  if (displayName.length < 2) throw wrongInput('Enter your name to join.')
  return { email: GUEST + randomUUID(), name: displayName }
}

async function isOrganizerThere(own: Pick<Reading, 'list'>, { id, organizer_email }: RecordOf<'Meeting'>) {
  const [call] = await own.list('CallSession', { query: { scope_id: id, status: 'ACTIVE' }, limit: 1 })
  if (!call) return false
  const query = { call_id: call.id, user_email: organizer_email, invite_status: 'JOINED' as const }
  return (await own.list('CallParticipant', { query, limit: 1 })).length > 0
}

/** Lets whoever has the link into the meeting. */
export async function joinMeeting(c: Reading, { meeting, organizer }: Linked, displayName: string) {
  const { account, ...visitor } = await findVisitor(c, displayName)
  const own = c.systemIn('', organizer)
  const isOrganizer = account === organizer
  if (meeting.closed_at && !isOrganizer) throw new Refusal(403, 'MEETING_CLOSED', 'This meeting was ended.')
  if (meeting.settings?.waiting_room && !isOrganizer) {
    const invited = await listInvited(own, meeting)
    const isInvited = !!account && invited.some(({ user_email }) => user_email === visitor.email)
    if (!isInvited && !(await isOrganizerThere(own, meeting)))
      throw new Refusal(403, 'WAITING_ROOM', 'The meeting begins as soon as its organizer is there.')
  }
  return c.change(async c => {
    const own = c.systemIn('', organizer)
    if (meeting.closed_at) await own.update('Meeting', meeting.id, { closed_at: null })
    if (account) await admit(own, meeting, visitor.email)
    return enterMeeting(c, meeting, { account: account ?? organizer, ...visitor })
  })
}
