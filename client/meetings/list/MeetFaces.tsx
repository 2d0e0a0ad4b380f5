import { useText } from '#client/meetings/copy.ts'
import { useMeetPeople } from '#client/meetings/useMeetPeople.ts'
import { MoreCount } from '#client/ui/kit/MoreCount.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles } from '#client/ui/people/personProfile.ts'
import type { RecordOf } from '#common/core/records.ts'

const SHOWN = 3

/** Who is expected: the first of them, and how many more. */
export function MeetFaces({ meeting }: { meeting: RecordOf<'Meeting'> }) {
  const t = useText()
  const people = useMeetPeople()
  const { member_emails: emails } = meeting
  if (emails.length < 2) return null // the organizer alone
  return (
    // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- several pictures that say one thing
    <span role="img" aria-label={t('{0} people', emails.length)} className="meeting-faces">
      {findProfiles(people, emails.slice(0, SHOWN)).map(person => (
        <PersonAvatar key={person.email} profile={person} size={24} />
      ))}
      <MoreCount count={emails.length - SHOWN} />
    </span>
  )
}
