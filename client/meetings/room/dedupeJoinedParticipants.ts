import { isGuest, ORLEK_ASSISTANT_PARTICIPANT_EMAIL } from '#common/calls/guests.ts'
import type { RecordOf } from '#common/core/records.ts'

type Participant = RecordOf<'CallParticipant'>

/** Somebody without an account is somebody new each time they come by the link. */
const keyOf = ({ user_email, user_name }: Participant) =>
  isGuest(user_email) ? `guest ${user_name.trim().toLowerCase()}` : user_email

/** The people who were in a meeting, each once and as they were there last. */
export function dedupeJoinedParticipants(participants: readonly Participant[]) {
  const people = new Map<string, Participant>()
  for (const participant of participants) {
    if (!participant.joined_at || participant.user_email === ORLEK_ASSISTANT_PARTICIPANT_EMAIL) continue
    const known = people.get(keyOf(participant))
    if (!known || participant.joined_at >= known.joined_at!) people.set(keyOf(participant), participant)
  }
  return [...people.values()]
}
