import { principalKey } from '#common/access/principals.ts'
import type { Standing } from '#common/access/standing.ts'
import type { Kind, RecordOf } from '#common/core/records.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Followed, Registry } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { findPeople as findStandings } from '#server/core/reach/people.ts'

type Room = RecordOf<'Room'>

/** Whether a room is for somebody who was not asked in by name. */
export function isFor(
  { guest_access_enabled, access_type, allowed_team_ids = [] }: Room,
  { standing, principals }: Pick<Standing, 'standing'> & { principals: readonly string[] },
) {
  if (!standing && !guest_access_enabled) return false
  return access_type !== 'TEAMS' || allowed_team_ids.some(id => principals.includes(principalKey('TEAM', id)))
}

const leaveRooms = job<{ workspace: string }>('leaveRooms')

/** By these somebody can lose what has let them in. */
const deciding: Kind[] = ['Room', 'Team', 'WorkspaceMembership', 'Role']
const ofRoom = ['access_type', 'allowed_team_ids', 'guest_access_enabled']

/** Whoever has come by themselves leaves a room that is not for them any more. */
export function serveLeaving(f: Pick<Registry<Record<never, never>>, 'job' | 'follow'>) {
  for (const kind of deciding)
    f.follow(kind, async (changes, c) => {
      const decides = ({ changed }: Followed) => kind !== 'Room' || ofRoom.some(field => field in changed)
      for (const workspace of new Set(changes.flatMap(change => (decides(change) ? change.workspaceId : []))))
        await c.start(leaveRooms, { workspace })
    })
  f.job(leaveRooms, async ({ workspace }, { change }) => {
    const rooms = await change(c => c.systemIn(workspace).list('Room', { limit: 100_000 }))
    for (const { id } of rooms)
      await change(async c => {
        const inside = c.systemIn(workspace)
        const [room] = await inside.list('Room', { query: { id } })
        if (!room) return
        const { joined_emails = [] } = await inside.get('ChatChannel', room.channel_id)
        const people = await findPeople(c.queries, joined_emails)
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
