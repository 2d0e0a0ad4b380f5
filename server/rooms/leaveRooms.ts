import { principalKey } from '#common/access/principals.ts'
import type { Standing } from '#common/access/standing.ts'
import type { RecordOf } from '#common/core/records.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Registry } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { followLosses } from '#server/core/reach/followLosses.ts'
import { findOutsiders, findPeople as findStandings } from '#server/core/reach/people.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'

type Room = RecordOf<'Room'>

/** Whether a room is for somebody who was not asked in by name. */
export function isFor(
  { guest_access_enabled, access_type, allowed_team_ids = [] }: Room,
  { standing, principals }: Pick<Standing, 'standing'> & { principals: readonly string[] },
) {
  if (!standing && !guest_access_enabled) return false
  return access_type !== 'TEAMS' || allowed_team_ids.some(id => principals.includes(principalKey('TEAM', id)))
}

/** Under this the keepers of a room hear that somebody wants to join. */
export const noticeOf = ({ id }: Room, email: string) => `room ${id} ${email}`

const leaveRooms = job<{ workspace: string; lost?: string[] }>('leaveRooms')

const ofRoom = ['access_type', 'allowed_team_ids', 'guest_access_enabled']

/** Whoever has come by themselves leaves a room that is not for them any more. */
export function serveLeaving(f: Pick<Registry<Record<never, never>>, 'job' | 'follow'>) {
  f.follow('Room', async (changes, c) => {
    const decides = changes.some(({ changed }) => ofRoom.some(field => field in changed))
    if (decides) await c.start(leaveRooms, { workspace: c.caller.workspace })
  })
  followLosses(f, [], async ({ people: lost, places: [place] }, c) => {
    const { workspace } = c.caller
    if (place === workspace) await c.start(leaveRooms, { workspace, lost })
  })
  f.job(leaveRooms, async ({ workspace, lost }, { change }) => {
    const rooms = await change(async c => {
      const all = await c.systemIn(workspace).list('Room', { limit: 100_000 })
      // Nobody lets them in who have left the workspace.
      const gone = lost ? await findOutsiders(c.queries, lost, workspace) : []
      await settleForAll(
        c,
        gone.flatMap(({ email }) => all.map(room => noticeOf(room, email))),
      )
      return all
    })
    for (const { id } of rooms)
      await change(async c => {
        const inside = c.systemIn(workspace)
        const [room] = await inside.list('Room', { query: { id } })
        if (!room) return
        const { joined_emails = [] } = await inside.get('ChatChannel', room.channel_id)
        const concerned = lost ? joined_emails.filter(email => lost.includes(email)) : joined_emails
        if (!concerned.length) return
        const people = await findPeople(c.queries, concerned)
        const ids = people.map(person => person.id)
        const standings = await findStandings(c.queries, ids, workspace)
        const gone = people.flatMap(({ email }, at) => (standings[at] && !isFor(room, standings[at]) ? email : []))
        if (gone.length) await inside.update('ChatChannel', room.channel_id, channel => withoutMembers(channel, gone))
      })
  })
}

export const withoutMembers = (
  { member_emails = [], joined_emails = [] }: RecordOf<'ChatChannel'>,
  gone: readonly string[],
) => ({
  member_emails: member_emails.filter(email => !gone.includes(email)),
  joined_emails: joined_emails.filter(email => !gone.includes(email)),
})
