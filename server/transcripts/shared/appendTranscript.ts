import type { RecordOf } from '#common/core/records.ts'
import { insideOf } from '#server/calls/shared/inCall.ts'
import type { Changing } from '#server/core/feature.ts'

interface Said {
  /** The same for the same words: they may arrive twice, and count once. */
  id: string
  text: string
  /** Who has said it, as the call knows them. */
  speaker_email: string
  speaker_name?: string
  /** When they began to. */
  captured_at: string
  /** How long it took. */
  seconds?: number
  language?: string | null
}

/** Keeps what somebody has said in a call. Those who read along see it at once. */
export async function appendTranscript(
  c: Changing,
  { id: call_id, workspace_id, created_date, listener_emails }: RecordOf<'CallSession'>,
  { id, text, speaker_email, speaker_name, captured_at, seconds, language }: Said,
) {
  const inside = insideOf(c, { workspace_id })
  const [known] = await inside.list('CallTranscript', { query: { id, call_id }, limit: 1 })
  if (known) return known
  const start_seconds = Math.max(0, (Date.parse(captured_at) - Date.parse(created_date)) / 1000)
  return inside.create('CallTranscript', {
    id,
    call_id,
    text,
    status: 'READY',
    source: 'LIVE',
    speaker_email,
    member_emails: listener_emails,
    start_seconds,
    end_seconds: seconds === undefined ? null : start_seconds + seconds,
    language,
    metadata: { captured_at, speaker_name },
  })
}
