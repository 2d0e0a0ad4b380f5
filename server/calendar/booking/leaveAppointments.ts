import { hasMeetings } from '#common/access/standing.ts'
import type { Registry } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { followClosed } from '#server/core/reach/followClosed.ts'
import { type Departure, handOverMeeting } from '#server/meetings/shared/handOverMeeting.ts'

const leaveAppointments = job<Departure>('leaveAppointments')

/** Guests have booked with the company: if the one whom they were to meet has left it, or become a guest, its owner sees to them. */
export function serveDepartures(f: Pick<Registry<Record<never, never>>, 'job' | 'follow'>) {
  followClosed(f, hasMeetings, async (members, c) => {
    for (const { user_id: account } of members)
      if (account) await c.start(leaveAppointments, { workspace: c.caller.workspace, account })
  })
  f.job(leaveAppointments, async (departure, { change }) => {
    const { workspace, account } = departure
    const now = new Date().toISOString()
    const coming = await change(system =>
      system.systemIn('', account).list('Appointment', {
        where: [{ field: 'end_at', texts: [now, ''], isRange: true }],
        limit: 100_000,
      }),
    )
    for (const { meeting_id } of coming)
      await change(async system => {
        const { owner_email } = await system.systemIn(workspace).get('Workspace', workspace)
        await handOverMeeting(system, meeting_id, departure, owner_email)
      })
  })
}
