import type { saveMeetingRepresentativeTranscript } from '#common/assistant/voice/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { readPreparation } from '#server/assistant/readPreparation.ts'
import { readWork, ORLEK } from '#server/assistant/voice/attendance.ts'
import { readAccount } from '#server/core/accounts/accounts.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { outside } from '#server/core/reach/callers.ts'
import { appendTranscript } from '#server/transcripts/shared/appendTranscript.ts'

/** Who has sent the assistant, and what they want to be said there. Nothing else that they have prepared gets there. */
export async function readSenders(c: Reading, { call_id, sent_by }: RecordOf<'MeetingAttendance'>) {
  const senders = []
  for (const { account, workspace, job } of sent_by) {
    const own = c.systemIn(workspace, account)
    const [sent] = await own.list('MeetingJob', { query: { id: job, callId: call_id } })
    if (!sent) continue
    const { full_name, email } = await readAccount(c.queries, account)
    const person = { queries: c.queries, caller: outside(account, email), list: own.list }
    const { briefing } = await readPreparation(person, sent.meetingId)
    senders.push({ name: full_name || email, briefing: briefing.trim() })
  }
  return senders
}

/** Keeps what was said. Only a browser of the server's own may say what others than the assistant have. */
export async function saveSpeech(
  { worker_token, id, text, speaker_email, started_at, ended_at }: InputOf<typeof saveMeetingRepresentativeTranscript>,
  c: Changing,
) {
  const { place, isServers } = await readWork(c, worker_token)
  const own = c.systemIn('', place.organizer)
  const call = await own.get('CallSession', place.call)
  if (call.notetaker) return {} // the browser of somebody writes down everything
  const query = { call_id: call.id, user_email: speaker_email }
  const [speaker] = await own.list('CallParticipant', { query, limit: 1 })
  if (!speaker || (!isServers && speaker_email !== ORLEK.email)) throw forbidden()
  await appendTranscript(c.as(outside(place.organizer, ORLEK.email)), call, {
    id,
    text,
    speaker_email,
    speaker_name: speaker.user_name,
    captured_at: started_at,
    seconds: Math.max(0, Date.parse(ended_at) - Date.parse(started_at)) / 1000,
  })
  return {}
}
