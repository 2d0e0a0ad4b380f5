import { canHelp } from '#common/calls/guests.ts'
import type { Kind } from '#common/core/records.ts'
import { all } from '#server/calls/shared/inCall.ts'
import { leaveCallAs } from '#server/calls/shared/leaveCallAs.ts'
import type { Followed, Follower, Registry } from '#server/core/feature.ts'
import { job, type Working } from '#server/core/jobs/jobs.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'

interface Place {
  workspace: string
}
const leaveIfShutOut = job<Place>('leaveCallIfShutOut')

/** All by which somebody can lose the place of a call. */
const deciding: Kind[] = [
  ...(['ChatChannel', 'Task', 'List', 'Folder', 'Space', 'EntityAccess', 'ListOverride'] as const),
  ...(['WorkspaceMembership', 'Role', 'Team'] as const),
]
/** By these a single task says who its people are, without being a place. */
const ofOne = ['is_private', 'member_emails', 'denied_member_emails']

const running = { status: ['RINGING' as const, 'ACTIVE' as const] }

const followAccess =
  (kind: Kind): Follower =>
  async (changes, c) => {
    const decides = ({ movesPlace, changed }: Followed) =>
      movesPlace || kind === 'EntityAccess' || ofOne.some(field => field in changed)
    for (const workspace of new Set(changes.flatMap(change => (decides(change) ? change.workspaceId : [])))) {
      const [call] = await c.systemIn(workspace).list('CallSession', { query: running, limit: 1 })
      if (call) await c.start(leaveIfShutOut, { workspace })
    }
  }

/** Whoever may not open the place of a call any more is not in the call either. */
const serve = ({ workspace }: Place, { change }: Working) =>
  change(async c => {
    const inside = c.systemIn(workspace)
    const { find } = await openColleagues(c.queries, workspace)
    for (const call of await inside.list('CallSession', { query: running, limit: all })) {
      const query = { call_id: call.id, invite_status: 'JOINED' as const }
      for (const { user_email: email } of await inside.list('CallParticipant', { query, limit: all })) {
        const person = canHelp(email) ? await find(email) : undefined
        const mayStay = person && (await c.as(person).list('CallSession', { query: { id: call.id } })).length
        if (canHelp(email) && !mayStay) await leaveCallAs(c, call, email)
      }
    }
  })

export function serveShutOut(f: Pick<Registry<Record<never, never>>, 'job' | 'follow'>) {
  for (const kind of deciding) f.follow(kind, followAccess(kind))
  f.job(leaveIfShutOut, serve)
}
