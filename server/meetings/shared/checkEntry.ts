import type { RecordOf } from '#common/core/records.ts'
import { isMeetingClosed } from '#common/meetings/isMeetingOver.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Queries } from '#server/core/database/database.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { findPerson, withGuests } from '#server/core/reach/people.ts'
import { findColleague } from '#server/focus/shared/focusOf.ts'
import { admit } from '#server/meetings/admit.ts'
import { meetingClosed, noInviting, notAccepted, notInvited, takenOff, waitingRoom } from '#server/meetings/errors.ts'
import { listInvited } from '#server/meetings/shared/series.ts'

type Meeting = RecordOf<'Meeting'>
type Records = Pick<Reading, 'list'>

async function findInCall(own: Records, { id }: Meeting, user_email: string) {
  const [call] = await own.list('CallSession', { query: { scope_id: id, status: ['RINGING', 'ACTIVE'] }, limit: 1 })
  if (!call) return
  return (await own.list('CallParticipant', { query: { call_id: call.id, user_email }, limit: 1 }))[0]
}

/** Nobody can be invited to a room without a date: it is open to whoever is back in its workspace, unless with email alone. */
async function isBack(queries: Queries, { create_mode, source_workspace_id: workspace }: Meeting, email: string) {
  if (create_mode === 'LATER' || !workspace) return false
  const [account] = await findPeople(queries, [email])
  const person = account && (await findPerson(queries, account.id, workspace))
  return !!person?.principals.includes(withGuests)
}

/**
 * Refuses whoever may not come into the call of a meeting now, or not yet. `own` reads in the name of its organizer, and
 * `email` is the visitor.
 */
export async function checkEntry(queries: Queries, own: Records, meeting: Meeting, email: string, isByLink: boolean) {
  const { organizer_email, settings, create_mode } = meeting
  if (email === organizer_email) return
  if (isMeetingClosed(meeting)) throw meetingClosed()
  const known = await findInCall(own, meeting, email)
  if (known && ['INVITED', 'JOINED'].includes(known.invite_status)) return // somebody calls them in, or they reload the page
  const invited = (await listInvited(own, meeting)).find(({ user_email }) => user_email === email)
  if (meeting.former_emails?.includes(email) && !(await isBack(queries, meeting, email))) throw takenOff()
  if (!isByLink && create_mode === 'LATER' && !known?.joined_at) {
    if (!invited) throw notInvited()
    if (invited.status !== 'ACCEPTED') throw notAccepted()
  }
  if (invited || !settings?.waiting_room) return
  if ((await findInCall(own, meeting, organizer_email))?.invite_status !== 'JOINED') throw waitingRoom()
}

/** Its organizer opens a meeting again that was ended for everybody. */
export async function reopen(
  own: Pick<Changing, 'update'>,
  { id, closed_at, organizer_email }: Meeting,
  email: string,
) {
  if (closed_at && email === organizer_email) await own.update('Meeting', id, { closed_at: null })
}

/** Lets somebody read a meeting who is called into it, if the caller may do that. */
export async function callIn(c: Changing, id: string, email: string) {
  const own = c.systemIn('')
  const meeting = await own.get('Meeting', id)
  if (meeting.settings?.guests_can_invite === false && meeting.organizer_email !== c.caller.email) throw noInviting()
  if (meeting.member_emails.includes(email)) return
  if (!(await findColleague(c, email))) throw forbidden()
  await admit(c, own, meeting, email)
}
