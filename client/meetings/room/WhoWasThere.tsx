import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/meetings/copy.ts'
import { dedupeJoinedParticipants } from '#client/meetings/room/dedupeJoinedParticipants.ts'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { isGuest } from '#common/calls/guests.ts'
import { nameInCall } from '#common/calls/nameInCall.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Those who are in it, or were. */
export function WhoWasThere({ meetingId }: { meetingId: string }) {
  const t = useText()
  const { language } = useLanguage()
  const { records: calls } = useRecords('CallSession', { query: { scope_id: meetingId }, limit: 50 })
  const running = calls.find(({ status }) => status !== 'ENDED')
  const callIds = running ? [running.id] : calls.map(({ id }) => id)
  const { records } = useRecords('CallParticipant', callIds.length ? { query: { call_id: callIds }, limit: 500 } : null)
  // Only the organizer reads these.
  const { records: guests } = useRecords('MeetingGuest', { query: { meeting_id: meetingId }, limit: 500 })
  const addressOf = ({ user_email, user_name }: RecordOf<'CallParticipant'>) =>
    isGuest(user_email) && guests.find(({ name }) => name.toLowerCase() === user_name.toLowerCase())?.address
  const people = dedupeJoinedParticipants(records).filter(({ invite_status }) => !running || invite_status === 'JOINED')
  if (!people.length) return null
  return (
    <p className="meet-present">
      <span className="text-muted">{running ? t('There now') : t('Were there')}</span>
      {people.map(person => (
        <span key={person.id}>
          <Face name={person.user_name} src={person.avatar_url} size={20} />
          <bdi>{nameInCall(person, language)}</bdi>
          {addressOf(person) && (
            <a href={`mailto:${addressOf(person)}`} className="text-muted" dir="ltr">
              {addressOf(person)}
            </a>
          )}
        </span>
      ))}
    </p>
  )
}
