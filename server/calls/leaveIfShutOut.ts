import { canHelp } from '#common/calls/guests.ts'
import { all } from '#server/calls/shared/inCall.ts'
import { leaveCallAs } from '#server/calls/shared/leaveCallAs.ts'
import type { Registry } from '#server/core/feature.ts'
import { job, type Working } from '#server/core/jobs/jobs.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import { followLosses } from '#server/core/reach/followLosses.ts'

interface Lost {
  workspace: string
  people?: string[]
}
const leaveIfShutOut = job<Lost>('leaveCallIfShutOut')

/** In which a call can lie. */
const places = ['ChatChannel', 'Task', 'List', 'Folder', 'Space'] as const

const running = { status: ['RINGING' as const, 'ACTIVE' as const] }

/** Whoever may not open the place of a call any more is not in the call either. */
const serve = ({ workspace, people }: Lost, { change }: Working) =>
  change(async c => {
    const inside = c.systemIn(workspace)
    const { find } = await openColleagues(c.queries, workspace)
    for (const call of await inside.list('CallSession', { query: running, limit: all })) {
      const query = { call_id: call.id, invite_status: 'JOINED' as const, ...(people && { user_email: people }) }
      for (const { user_email: email } of await inside.list('CallParticipant', { query, limit: all })) {
        const person = canHelp(email) ? await find(email) : undefined
        const mayStay = person && (await c.as(person).list('CallSession', { query: { id: call.id } })).length
        if (canHelp(email) && !mayStay) await leaveCallAs(c, call, email)
      }
    }
  })

export function serveShutOut(f: Pick<Registry<Record<never, never>>, 'job' | 'follow'>) {
  followLosses(f, places, async ({ people }, c) => {
    const [call] = await c.asSystem.list('CallSession', { query: running, limit: 1 })
    if (call) await c.start(leaveIfShutOut, { workspace: c.caller.workspace, people })
  })
  f.job(leaveIfShutOut, serve)
}
