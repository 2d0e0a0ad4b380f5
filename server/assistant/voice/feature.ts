import { z } from 'zod'
import * as functions from '#common/assistant/voice/functions.ts'
import { openModels } from '#server/assistant/shared/models.ts'
import { aloneWithSomebody } from '#server/assistant/voice/voiceSessions.ts'
import { member } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'

const id = z.string().min(1).max(200)
/** What a browser offers for a direct connection. */
const offer = z.string().startsWith('v=0').max(100_000)
const instant = z.iso.datetime({ offset: true }).nullish()

export default feature(functions, f => {
  f.record('MeetingJob', {
    home: 'person',
    write: 'SYSTEM',
    fields: {
      title: z.string().max(300),
      status: z.enum([
        'SCHEDULED',
        'JOINING',
        'LISTENING',
        'RECONNECTING',
        'REPORTING',
        'DELIVERED',
        'FAILED',
        'CANCELLED',
      ]),
      meetingId: id,
      callId: id.nullish(),
      joinAt: z.iso.datetime({ offset: true }),
      joinedAt: instant,
      lastHeartbeatAt: instant,
      deliveredAt: instant,
      capture: z.object({ incomplete: z.boolean().optional() }).optional(),
      lastError: z.string().max(2000).nullish(),
    },
    skipsTrash: true,
  })

  const workspace = { workspace_id: id }
  f.function('createRealtimeCall', { input: { ...workspace, sdp: offer }, access: member }, async ({ sdp }) => ({
    sdp: await openModels(f.settings).openVoice(sdp, aloneWithSomebody(f.settings)),
  }))
  f.function('meetingJobs', { input: workspace, access: member }, async (_, c) => ({
    enabled: !!f.settings.ASSISTANT_BROWSER,
    jobs: await c.list('MeetingJob', { sort: '-joinAt', limit: 50 }),
  }))
  f.function('retryMeetingJob', { input: { ...workspace, job_id: id }, access: member }, async ({ job_id }, c) => {
    await c.get('MeetingJob', job_id)
    return c.asSystem.update('MeetingJob', job_id, { status: 'SCHEDULED', lastError: null })
  })
})
