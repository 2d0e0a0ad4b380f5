/*
 * Declares the records, background jobs and callable functions through which the assistant is sent
 * to meetings, kept there and called back. People act through their account or a call link, while
 * a browser that speaks for the assistant first obtains a worker token and then presents it for
 * voice connections, transcripts and heartbeats. Both sides meet in the `MeetingAttendance` of a
 * call, whose changes are passed on to the `MeetingJob` of each sender. Whether the `CHROMIUM`
 * setting is present decides if the server opens browsers itself or a participant's browser is
 * given the work.
 */
import { z } from 'zod'
import * as functions from '#common/assistant/voice/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { forPreview } from '#server/assistant/shared/forPreview.ts'
import { openModels } from '#server/assistant/shared/models.ts'
import {
  becomeWorker,
  hearWorker,
  leaveMeeting,
  lookAfterAttendance,
  needWork,
  openMeetingBrowser,
  placeOf,
  serveAttendance,
} from '#server/assistant/voice/attendance.ts'
import { followMoves, tellOfFailures } from '#server/assistant/voice/followMeetings.ts'
import { startMeetingBrowser, takePlace } from '#server/assistant/voice/meetingBrowser.ts'
import {
  askIn,
  joinMeetingLater,
  offerAttendance,
  retryJob,
  serveJoining,
} from '#server/assistant/voice/sendToMeeting.ts'
import { readSenders, saveSpeech } from '#server/assistant/voice/speech.ts'
import { aloneWithSomebody, inMeeting, listening } from '#server/assistant/voice/voiceSessions.ts'
import { openByLink } from '#server/calls/shared/byLink.ts'
import { readOwn } from '#server/calls/shared/inCall.ts'
import { anyone, member, on } from '#server/core/access.ts'
import { linkExpired } from '#server/core/errors.ts'
import { type Changing, feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { tryAgainLater } from '#server/core/jobs/tryAgainLater.ts'

const token = z.string().max(100)
/** What a browser offers for a direct connection. */
const offer = z.string().startsWith('v=0').max(100_000)
const instant = z.iso.datetime({ offset: true }).nullish()

/**
 * The limit of 2000 for `lastError` equals that for `error` in the heartbeat below, so whatever a
 * browser may report also fits in the job.
 */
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

  // `worker` and `seen_at` are set together by `becomeWorker` and cleared together when the place
  // is given up. `losses` counts replacements since the last `LISTENING` heartbeat, which resets
  // it to 0: losses at 0, 1 and 2 each bring another browser, and at 3 the assistant leaves
  // instead.
  f.record('MeetingAttendance', {
    fields: {
      call_id: id,
      worker: id.nullish(),
      seen_at: instant,
      has_joined: z.boolean(),
      losses: z.int(),
      sent_by: z.array(z.object({ account: id, workspace: id, job: id })),
    },
    parent: { CallSession: 'call_id' },
    read: 'MANAGE',
    write: 'SYSTEM',
    skipsTrash: true,
    isUnwatched: true,
  })

  const { settings } = f
  const hasBrowser = !!settings.CHROMIUM
  const models = openModels(settings)
  offerAttendance()
  f.follow('Meeting', followMoves, { ofPeople: true })
  f.follow('MeetingJob', tellOfFailures)
  f.job(joinMeetingLater, serveJoining(models, hasBrowser), tryAgainLater(joinMeetingLater))
  // Each run starts the next one ten seconds later. The chain ends once the attendance is gone,
  // has another id, or the call is over.
  f.job(lookAfterAttendance, serveAttendance(hasBrowser), tryAgainLater(lookAfterAttendance))
  f.job(openMeetingBrowser, startMeetingBrowser(settings))

  const preview = forPreview(settings)
  const workspace = { workspace_id: id }
  f.function(
    'createRealtimeCall',
    { input: { ...workspace, sdp: offer }, access: preview(member) },
    async ({ sdp }, c) => {
      await models.begin(c)
      return { sdp: await models.openVoice(sdp, aloneWithSomebody(settings)) }
    },
  )
  f.function('meetingJobs', { input: workspace, access: preview(member) }, async (_, c) => ({
    enabled: hasBrowser,
    jobs: await c.list('MeetingJob', { sort: '-joinAt', limit: 50 }),
  }))
  f.function('retryMeetingJob', { input: { ...workspace, job_id: id }, access: preview(member) }, ({ job_id }, c) =>
    retryJob(c, job_id),
  )

  const onCall = { input: { call_id: id }, access: on('CallSession', 'call_id', 'VIEW') }
  f.function('askOrlekIn', { ...onCall, access: preview(onCall.access) }, ({ call_id }, c) =>
    askIn(c, call_id, settings),
  )
  // Passes no error to `leaveMeeting`, so the jobs become `REPORTING` if the assistant had joined
  // and `CANCELLED` if not. `placeOf` throws when the host's address belongs to no account.
  const sendAway = async (c: Changing, call: RecordOf<'CallSession'>) => {
    await readOwn(c, call)
    await leaveMeeting(c, await placeOf(c, call))
    return {}
  }
  f.function('sendOrlekAway', onCall, async ({ call_id }, c) => sendAway(c, await c.get('CallSession', call_id)))
  f.function(
    'sendOrlekAwayByLink',
    { input: { callToken: token }, access: anyone({ most: 1000 }) },
    async ({ callToken }, system) => {
      const { c, callId } = await openByLink(system, callToken)
      return sendAway(c, await c.asSystem.get('CallSession', callId))
    },
  )
  f.function('prepareMeetingRepresentative', onCall, async ({ call_id }, c) => {
    const call = await c.get('CallSession', call_id)
    await readOwn(c, call)
    // `becomeWorker` gives nothing if there is no attendance, the call has ended, or another
    // browser was heard within twelve seconds: one seen 5 seconds ago keeps the place, one seen 13
    // seconds ago loses it. `worker_managed` is therefore also true on a server without a browser
    // of its own.
    const job = hasBrowser ? undefined : await becomeWorker(c, await placeOf(c, call))
    return { worker_managed: !job, job }
  })

  // What a browser says and asks as the assistant. It has no account, but a token for this one meeting.

  const worker_token = token
  const access = anyone({ most: 50_000 }) // those that this server opens all come from its own address
  f.function('takeMeetingJob', { input: { token }, access }, async ({ token }, c) => {
    const job = await becomeWorker(c, await takePlace(c, token))
    // Getting no work is an error here, while `prepareMeetingRepresentative` answers it with
    // `worker_managed`.
    if (!job) throw linkExpired()
    return job
  })
  f.function(
    'createMeetingRepresentativeRealtimeCall',
    { input: { worker_token, sdp: offer, isListening: z.boolean().optional() }, access, mostMegabytes: 1 },
    async ({ worker_token, sdp, isListening }, c) => {
      // Checks the token against the current `worker`, so a browser that has been replaced can't
      // open another voice connection.
      const { attendance } = await needWork(c, worker_token)
      const session = isListening ? listening(settings) : inMeeting(settings, await readSenders(c, attendance))
      return { sdp: await models.openVoice(sdp, session) }
    },
  )
  f.function(
    'saveMeetingRepresentativeTranscript',
    {
      input: {
        worker_token,
        id,
        text: z.string().trim().min(1).max(20_000),
        speaker_email: z.string().max(320),
        started_at: z.iso.datetime(),
        ended_at: z.iso.datetime(),
      },
      access,
    },
    saveSpeech,
  )
  // A body with nothing but the token counts as `LISTENING`, which marks the assistant as joined
  // and resets `losses`. `finished` is handled before `release`. With `finishEmpty` the browser is
  // merely told to stop: the attendance stays until a later heartbeat says `finished` or
  // `lookAfterAttendance` ends it.
  f.path(
    'POST /assistant/worker/heartbeat',
    {
      input: {
        worker_token,
        state: z.enum(['JOINING', 'LISTENING', 'RECONNECTING']).default('LISTENING'),
        error: z.string().max(2000).default(''),
        finishEmpty: z.boolean().default(false),
        finished: z.boolean().default(false),
        release: z.boolean().default(false),
      },
      access,
      changes: true,
    },
    hearWorker,
  )
})
