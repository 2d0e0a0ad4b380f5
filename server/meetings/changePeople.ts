import { isSame } from '#common/core/isSame.ts'
import type { RecordOf } from '#common/core/records.ts'
import { admitListeners } from '#server/calls/shared/listeners.ts'
import type { Changing } from '#server/core/feature.ts'

type Meeting = RecordOf<'Meeting'>
type Change = Pick<Meeting, 'member_emails'> & Partial<Meeting>

const ALL = 100_000

/**
 * Changes who belongs to some meetings. Their calls belong to the same people, and those in which somebody was who is off the meeting
 * now also to that person. What is said there from then on does not.
 */
export async function changePeople(
  c: Pick<Changing, 'queries'>,
  own: Pick<Changing, 'list' | 'update'>,
  meetings: readonly Meeting[],
  change: (meeting: Meeting) => Change,
) {
  const changes: Meeting[] = []
  for (const { id } of meetings) changes.push(await own.update('Meeting', id, change))
  const isConcerned = ({ former_emails }: Meeting) => !!former_emails?.length
  const changed = new Map(
    changes.flatMap((meeting, at) =>
      isConcerned(meeting) || isConcerned(meetings[at]!) ? [[meeting.id, meeting] as const] : [],
    ),
  )
  if (!changed.size) return changes
  const calls = await own.list('CallSession', { query: { scope_id: [...changed.keys()] }, limit: ALL })
  const user_email = [...new Set([...changed.values()].flatMap(({ former_emails = [] }) => former_emails))]
  const query = { call_id: calls.map(({ id }) => id), user_email }
  const parts = calls.length && user_email.length ? await own.list('CallParticipant', { query, limit: ALL }) : []
  for (const call of calls) {
    const { id, scope_id, status, reader_emails, listener_emails } = call
    const { member_emails, former_emails = [] } = changed.get(scope_id)!
    const visitors = parts.flatMap(({ call_id, joined_at, user_email }) =>
      call_id === id && joined_at && former_emails.includes(user_email) ? user_email : [],
    )
    const readers = visitors.length ? [...member_emails, ...visitors] : null
    const withThem = (emails: string[]) => [...member_emails, ...emails.filter(email => visitors.includes(email))]
    const listeners = status === 'ENDED' ? listener_emails && withThem(listener_emails) : member_emails
    const people = { reader_emails: readers, listener_emails: readers && (listeners ?? null) }
    if (isSame(people, { reader_emails: reader_emails ?? null, listener_emails: listener_emails ?? null })) continue
    const now = await own.update('CallSession', id, people)
    if (listener_emails || now.listener_emails) await admitListeners(c, own, now, withThem)
  }
  return changes
}
