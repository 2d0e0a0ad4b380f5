import type { Follower } from '#server/core/feature.ts'
import { showEnd } from '#server/recordings/recordings.ts'

/** Whoever has left a call records nothing of it any more, though their device may not have said so. */
export const followRecorder: Follower = async (changes, c) => {
  for (const workspace of new Set(changes.map(({ workspaceId }) => workspaceId))) {
    const inside = c.systemIn(workspace)
    const calls = changes.flatMap(({ workspaceId, parents }) => (workspaceId === workspace ? parents : []))
    for (const { id: call_id, recording_id } of await inside.list('CallSession', {
      query: { id: [...new Set(calls)] },
    })) {
      if (!recording_id) continue
      const [recording] = await inside.list('CallRecording', { query: { id: recording_id }, limit: 1 })
      const query = { call_id, user_email: recording?.recorder, invite_status: 'JOINED' as const }
      const [recorder] = await inside.list('CallParticipant', { query, limit: 1 })
      if (recording && !recorder) await showEnd(c, recording)
    }
  }
}
