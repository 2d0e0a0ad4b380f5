import { changedCalls } from '#server/calls/shared/inCall.ts'
import type { Follower } from '#server/core/feature.ts'
import { showEnd } from '#server/recordings/recordings.ts'

/** Whoever has left a call records nothing of it any more, though their device may not have said so. */
export const followRecorder: Follower = async (changes, c) => {
  for await (const { inside, call } of changedCalls(changes, c)) {
    const { id: call_id, recording_id } = call
    if (!recording_id) continue
    const [recording] = await inside.list('CallRecording', { query: { id: recording_id }, limit: 1 })
    const query = { call_id, user_email: recording?.recorder, invite_status: 'JOINED' as const }
    const [recorder] = await inside.list('CallParticipant', { query, limit: 1 })
    if (recording && !recorder) await showEnd(c, recording)
  }
}
