import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'

/** Whether the person was in the call that runs in a meeting: then they come in again, whoever was invited. Without an id nobody asks. */
export function useMayReturn(meetingId?: string) {
  const user_email = useAuth().user?.email.toLowerCase()
  // All rows of a page share this.
  const running = { scope_type: 'MEETING', status: ['RINGING', 'ACTIVE'] }
  const { records: calls } = useRecords('CallSession', meetingId ? { query: running } : null)
  const call_id = calls.find(({ scope_id }) => scope_id === meetingId)?.id
  const own = useRecords('CallParticipant', call_id ? { query: { call_id, user_email }, limit: 1 } : null).records[0]
  return !!own?.joined_at
}
