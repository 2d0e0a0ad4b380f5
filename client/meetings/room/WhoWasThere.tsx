import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/meetings/copy.ts'
import { dedupeJoinedParticipants } from '#client/meetings/room/dedupeJoinedParticipants.ts'
import { Face } from '#client/ui/people/PersonAvatar.tsx'

/** Those who are in it, or were. */
export function WhoWasThere({ meetingId }: { meetingId: string }) {
  const t = useText()
  const { records: calls } = useRecords('CallSession', { query: { scope_id: meetingId }, limit: 50 })
  const running = calls.find(({ status }) => status !== 'ENDED')
  const callIds = running ? [running.id] : calls.map(({ id }) => id)
  const { records } = useRecords('CallParticipant', callIds.length ? { query: { call_id: callIds }, limit: 500 } : null)
  const people = dedupeJoinedParticipants(records).filter(({ invite_status }) => !running || invite_status === 'JOINED')
  if (!people.length) return null
  return (
    <p className="meet-present">
      <span className="text-muted">{running ? t('There now') : t('Were there')}</span>
      {people.map(({ id, user_name, avatar_url }) => (
        <span key={id}>
          <Face name={user_name} src={avatar_url} size={20} />
          <bdi>{user_name}</bdi>
        </span>
      ))}
    </p>
  )
}
