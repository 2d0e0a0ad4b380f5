import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

/** Those who are named, or their faces if there are several. */
export function PeopleNames({ emails }: { emails: readonly string[] }) {
  const { everybody } = useMemberDirectory()
  const people = findProfiles(everybody, emails)
  return (
    <span className="report-assignees">
      {people.map(person => (
        <PersonAvatar
          key={person.email}
          profile={person}
          size={20}
          {...(people.length > 1
            ? { role: 'img', 'aria-label': personName(person), 'data-tooltip': personName(person) }
            : { 'aria-hidden': true })}
        />
      ))}
      {people.length === 1 && <bdi className="truncate">{personName(people[0]!)}</bdi>}
    </span>
  )
}
