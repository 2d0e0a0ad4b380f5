import { randomUUID } from 'node:crypto'
import type { MeetingWorkerJob } from '#common/assistant/voice/functions.ts'
import type { MeetingJobStatus } from '#common/assistant/voice/records.ts'
import { ORLEK_ASSISTANT_PARTICIPANT_EMAIL } from '#common/calls/guests.ts'
import type { Patch, RecordOf, Records } from '#common/core/records.ts'
import { reportJob } from '#server/assistant/meetings/reportJob.ts'
import { enterMeeting } from '#server/calls/shared/enterMeeting.ts'
import { tell, waitForCall } from '#server/calls/shared/inCall.ts'
import { leaveCallAs } from '#server/calls/shared/leaveCallAs.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import { makeLink, openLink } from '#server/core/accounts/links.ts'
import { linkExpired, notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { job, type Working } from '#server/core/jobs/jobs.ts'
import { outside } from '#server/core/reach/callers.ts'
import { fixedId } from '#server/core/records/fixedId.ts'

// In a meeting the assistant is a participant like any other. A browser speaks and hears for it, only one at a time: when
// that is lost, another one takes its place.

type Attendance = RecordOf<'MeetingAttendance'>
export type Sender = Records['MeetingAttendance']['sent_by'][number]

/** A call of a meeting, which belongs to its people: `organizer` is the account of one who always may read it. */
export interface Place {
  call: string
  organizer: string
}

/** What is known of an attendance that may be gone, with its whole meeting. */
type Watch = Place & Pick<Attendance, 'id' | 'sent_by'>

export const ORLEK = { email: ORLEK_ASSISTANT_PARTICIPANT_EMAIL, name: 'Orlek' }
const WORKS = 'meeting-worker'
/** A browser says every five seconds that it is there. Another one has to come before the assistant counts as lost. */
const FRESH_MS = 12_000
/** Those who have sent it need not see each of these. */
const NOTE_MS = 30_000
const LOOK_MS = 10_000
/** What people said last is still being written down. */
const LATE_MS = 20_000
const MOST_LOSSES = 3
const LOST = 'The connection to the meeting was lost.'
/** Voice models end a conversation after an hour. */
const LONGEST_MS = 55 * 60_000

/** Has the server start a browser of its own. */
export const openMeetingBrowser = job<Place>('openMeetingBrowser')
/** Goes on for as long as the assistant is in a call. */
export const lookAfterAttendance = job<Watch>('lookAfterAttendance')

const lookAgain = (c: Changing, place: Place, { id, sent_by }: Pick<Attendance, 'id' | 'sent_by'>) =>
  c.start(lookAfterAttendance, { ...place, id, sent_by }, { after: new Date(Date.now() + LOOK_MS) })

/** Where the call of a meeting is, and the records that lie there. */
const open = <C extends Pick<Reading, 'systemIn'>>(c: C, { organizer }: Place) =>
  c.systemIn('', organizer) as ReturnType<C['systemIn']>

async function findAttendance(c: Pick<Reading, 'systemIn'>, place: Place) {
  const [attendance] = await open(c, place).list('MeetingAttendance', { query: { call_id: place.call }, limit: 1 })
  return attendance
}

export async function placeOf(c: Pick<Reading, 'queries'>, call: RecordOf<'CallSession'>): Promise<Place> {
  const [organizer] = await findPeople(c.queries, [call.host_email])
  if (!organizer) throw notFound()
  return { call: call.id, organizer: organizer.id }
}

const isUnderWay = (status: MeetingJobStatus) => ['JOINING', 'LISTENING', 'RECONNECTING'].includes(status)

/** What those see who have sent it there. */
async function tellSenders(
  c: Changing,
  { sent_by }: Pick<Attendance, 'sent_by'>,
  patch: Patch<'MeetingJob'> | ((job: RecordOf<'MeetingJob'>) => Patch<'MeetingJob'>),
) {
  for (const { workspace, account, job } of sent_by) {
    const own = c.systemIn(workspace, account)
    if ((await own.list('MeetingJob', { query: { id: job } })).length) await own.update('MeetingJob', job, patch)
  }
}

const enter = async (c: Changing, organizer: string, meetingId: string) =>
  enterMeeting(c, await c.systemIn('', organizer).get('Meeting', meetingId), { account: organizer, ...ORLEK })

/** Lets it into the call of a meeting, which begins with it if nobody is there yet. */
export async function attend(
  c: Changing,
  {
    organizer,
    meeting,
    sender,
    hasBrowser,
  }: { organizer: string; meeting: string; sender: Sender; hasBrowser: boolean },
) {
  const { call } = await enter(c, organizer, meeting)
  const place = { call: call.id, organizer }
  const known = await findAttendance(c, place)
  if (known) {
    const sent_by = [...known.sent_by.filter(({ job }) => job !== sender.job), sender]
    await open(c, place).update('MeetingAttendance', known.id, { sent_by })
  } else {
    const id = fixedId('attendance', call.id, randomUUID())
    const begun = { id, call_id: call.id, has_joined: false, losses: 0, sent_by: [sender] }
    const attendance = await open(c, place).create('MeetingAttendance', begun)
    if (hasBrowser) await c.start(openMeetingBrowser, place)
    // There would be nothing to report from. One of those who are there does it.
    else if (!call.notetaker) {
      await open(c, place).update('CallSession', call.id, { notetaker: ORLEK.email })
      await tell(c.as(outside(organizer, ORLEK.email)), call)
    }
    await lookAgain(c, place, attendance)
  }
  const joinedAt = known?.has_joined ? new Date().toISOString() : null
  const status = joinedAt ? 'LISTENING' : 'JOINING'
  await tellSenders(c, { sent_by: [sender] }, { status, callId: call.id, joinedAt, lastError: null })
}

/** It is not needed any more, or not wanted. */
export async function leaveMeeting(c: Changing, place: Place, lastError: string | null = null) {
  await waitForCall(c, place.call)
  const attendance = await findAttendance(c, place)
  if (attendance) {
    await open(c, place).remove('MeetingAttendance', attendance.id)
    const status = attendance.has_joined ? 'REPORTING' : lastError ? 'FAILED' : 'CANCELLED'
    await tellSenders(c, attendance, job => ({ status, lastError: lastError && (job.lastError ?? lastError) }))
    if (attendance.has_joined)
      for (const sender of attendance.sent_by)
        await c.start(reportJob, sender, { after: new Date(Date.now() + LATE_MS) })
  }
  const call = await open(c, place).get('CallSession', place.call)
  if (call.notetaker === ORLEK.email) await open(c, place).update('CallSession', call.id, { notetaker: null })
  await leaveCallAs(c.as(outside(place.organizer, ORLEK.email)), call, ORLEK.email)
}

/** Lets another browser take its place at once. */
export async function replaceBrowser(c: Changing, place: Place, lastError: string | null = null) {
  const attendance = await findAttendance(c, place)
  const { scope_id, status } = await open(c, place).get('CallSession', place.call)
  if (!attendance || status === 'ENDED') return
  const losses = attendance.losses + 1
  await open(c, place).update('MeetingAttendance', attendance.id, { worker: null, seen_at: null, losses })
  const capture = { incomplete: attendance.has_joined }
  await tellSenders(c, attendance, { status: 'RECONNECTING', lastError, capture })
  await enter(c, place.organizer, scope_id)
  await c.start(openMeetingBrowser, place)
}

/** The call may be over, or the browser lost: one of the server's own is replaced. */
export const serveAttendance =
  (hasBrowser: boolean) =>
  ({ id, sent_by, ...place }: Watch, { change }: Working) =>
    change(async c => {
      await waitForCall(c, place.call)
      const attendance = await findAttendance(c, place)
      if (!attendance)
        return tellSenders(c, { sent_by }, ({ status }) => (isUnderWay(status) ? { status: 'CANCELLED' } : {}))
      if (attendance.id !== id) return // it was sent away, and came again
      const { status } = await open(c, place).get('CallSession', place.call)
      if (status === 'ENDED') return leaveMeeting(c, place)
      const query = { call_id: place.call, user_email: ORLEK.email, invite_status: 'JOINED' as const }
      const [present] = await open(c, place).list('CallParticipant', { query, limit: 1 })
      const isSilent = !!attendance.seen_at && Date.parse(attendance.seen_at) < Date.now() - 2 * FRESH_MS
      if (!present || (hasBrowser && isSilent)) {
        if (!hasBrowser || attendance.losses >= MOST_LOSSES) return leaveMeeting(c, place, LOST)
        await replaceBrowser(c, place)
      }
      await lookAgain(c, place, attendance)
    })

/** Makes a browser the one that speaks and hears for the assistant, unless another one does. */
export async function becomeWorker(
  c: Changing,
  { browser, ...place }: Place & { browser?: string },
): Promise<MeetingWorkerJob | undefined> {
  await waitForCall(c, place.call)
  const attendance = await findAttendance(c, place)
  const isTaken = !!attendance?.seen_at && Date.parse(attendance.seen_at) > Date.now() - FRESH_MS
  if (!attendance || isTaken) return
  const { scope_id, status } = await open(c, place).get('CallSession', place.call)
  if (status === 'ENDED') return
  const worker = browser ?? randomUUID()
  await open(c, place).update('MeetingAttendance', attendance.id, { worker, seen_at: new Date().toISOString() })
  const { callToken } = await enter(c, place.organizer, scope_id)
  const subject = JSON.stringify({ ...place, worker, isServers: !!browser })
  return {
    job_id: worker,
    call_id: place.call,
    meeting_id: scope_id,
    worker_token: await makeLink(c.queries, WORKS, subject, new Date(Date.now() + 2 * LONGEST_MS)),
    call_token: callToken,
    participant: ORLEK,
    previously_joined: attendance.has_joined,
    maximum_duration_ms: LONGEST_MS,
  }
}

/** Whether this browser still speaks and hears for the assistant. */
export const isWorker = async (c: Pick<Reading, 'systemIn'>, place: Place, browser: string) =>
  (await findAttendance(c, place))?.worker === browser

/** For which meeting a browser works, or has worked: the last words still arrive when the assistant has left. */
export async function readWork({ queries }: Pick<Reading, 'queries'>, token: string) {
  const subject = JSON.parse(await openLink(queries, WORKS, token)) as Place & { worker: string; isServers: boolean }
  const { worker, isServers, ...place } = subject
  return { worker, isServers, place }
}

/** Nothing, if another browser does so by now, or the assistant is to leave. */
async function findWork(c: Pick<Reading, 'systemIn' | 'queries'>, token: string) {
  const { worker, isServers, place } = await readWork(c, token)
  const attendance = await findAttendance(c, place)
  return attendance?.worker === worker ? { place, attendance, isServers } : undefined
}

export interface Heartbeat {
  worker_token: string
  state: 'JOINING' | 'LISTENING' | 'RECONNECTING'
  error: string
  /** Nobody has been there for long. */
  finishEmpty: boolean
  /** It has left. */
  finished: boolean
  /** Another browser is to go on. */
  release: boolean
}

/** Notes how a browser is doing. `stop`: it is not needed any more. */
export async function hearWorker({ worker_token, state, error, ...what }: Heartbeat, c: Changing) {
  const work = await findWork(c, worker_token)
  if (!work) return { stop: true }
  const { place, attendance, isServers } = work
  const lastError = error || null
  if (what.finished) {
    await leaveMeeting(c, place, lastError)
    return { stop: true }
  }
  if (what.release && isServers) {
    if (attendance.losses < MOST_LOSSES) await replaceBrowser(c, place, lastError)
    else await leaveMeeting(c, place, lastError ?? LOST)
    return { stop: true }
  }
  const now = new Date().toISOString()
  const has_joined = attendance.has_joined || state === 'LISTENING'
  await open(c, place).update('MeetingAttendance', attendance.id, {
    has_joined,
    losses: state === 'LISTENING' ? 0 : attendance.losses,
    ...(what.release ? { worker: null, seen_at: null } : { seen_at: now }),
  })
  await tellSenders(c, attendance, ({ status, joinedAt, capture, ...known }) => {
    const isNews = status !== state || known.lastError !== lastError
    if (!isNews && Date.parse(known.lastHeartbeatAt ?? '') > Date.now() - NOTE_MS) return {}
    return {
      status: state,
      lastError,
      lastHeartbeatAt: now,
      joinedAt: joinedAt ?? (has_joined ? now : null),
      capture: lastError && has_joined ? { incomplete: true } : capture,
    }
  })
  return { stop: what.finishEmpty || what.release }
}

export async function needWork(c: Pick<Reading, 'systemIn' | 'queries'>, token: string) {
  const work = await findWork(c, token)
  if (!work) throw linkExpired()
  return work
}
