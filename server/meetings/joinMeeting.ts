import { randomUUID } from 'node:crypto'
import { GUEST } from '#common/calls/guests.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import { isMeetingClosed } from '#common/meetings/isMeetingOver.ts'
import { enterMeeting } from '#server/calls/shared/enterMeeting.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import { countPeople } from '#server/core/accounts/attempts.ts'
import { findSession } from '#server/core/accounts/sessions.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { networkOf } from '#server/core/networkOf.ts'
import { findWorkspaces } from '#server/core/reach/people.ts'
import { admit } from '#server/meetings/admit.ts'
import type { Linked } from '#server/meetings/links.ts'
import { checkEntry, reopen } from '#server/meetings/shared/checkEntry.ts'

/** So many guests come from one address in a quarter of an hour: more than an office has, and fewer than a program sends. */
const MOST_GUESTS = 200

const findOwnSession = async ({ queries, origin }: Pick<Reading, 'queries' | 'origin'>) =>
  origin.token ? findSession(queries, origin.token) : undefined

/** Whether whoever has the link finds the door shut. The organizer opens it again by coming in. */
export const isClosedTo = async (c: Reading, meeting: RecordOf<'Meeting'>) =>
  isMeetingClosed(meeting) && (await findOwnSession(c))?.email !== meeting.organizer_email

/** Who is there, as their session says. Guests have a name, and an identity that only the server gives. */
async function findVisitor({ queries, origin }: Reading, displayName: string) {
  const session = await findOwnSession({ queries, origin }) // one that is over lets nobody in as a guest
  if (session) {
    const [person] = await findPeople(queries, [session.email])
    return { account: session.account, email: session.email, name: person?.full_name || session.email }
  }
  if (displayName.length < 2) throw wrongInput('Enter your name to join.')
  return { email: GUEST + randomUUID(), name: displayName }
}

/** Somebody who comes in again has left their address already. */
async function noteGuest(own: Pick<Changing, 'list' | 'create'>, guest: Records['MeetingGuest']) {
  const known = await own.list('MeetingGuest', { query: { ...guest }, limit: 1 })
  if (!known.length) await own.create('MeetingGuest', guest)
}

/**
 * Lets whoever has the link into the meeting. Those with an account take part by that from then on, and others by a token that
 * opens this call alone. What address a guest leaves is for the organizer, and says nothing about who they are.
 */
export async function joinMeeting(c: Reading, { meeting, organizer }: Linked, displayName: string, address: string) {
  const { account, ...visitor } = await findVisitor(c, displayName)
  await checkEntry(c.queries, c.systemIn('', organizer), meeting, visitor.email, true)
  // Whoever waits at the door knocks again and again, and is counted when they come in.
  if (!account) await countPeople(c.queries, 'guests', [`address ${networkOf(c.origin.address)}`], MOST_GUESTS, 1)
  const hasWorkspace = !!account && (await findWorkspaces(c.queries, account)).length > 0
  return c.change(async c => {
    const own = c.systemIn('', organizer)
    await reopen(own, meeting, visitor.email)
    if (account) await admit(c, own, meeting, visitor.email)
    else if (address) await noteGuest(own, { meeting_id: meeting.id, name: visitor.name, address })
    const { callToken, ...view } = await enterMeeting(c, meeting, { account: account ?? organizer, ...visitor })
    return hasWorkspace ? view : { ...view, callToken }
  })
}
