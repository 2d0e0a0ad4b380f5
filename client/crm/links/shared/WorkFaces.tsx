/*
 * Turns email addresses into a short row of faces, with the names of those left out in a tooltip.
 */
import '#client/crm/links/links.css'
import { MoreCount } from '#client/ui/kit/MoreCount.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

const MOST_FACES = 3

/** Who takes part in something that belongs to a record. */
export function WorkFaces({ emails }: { emails: readonly string[] }) {
  const { everybody } = useMemberDirectory()
  const people = findProfiles(everybody, emails)
  // The count takes a place of its own, so faces and count together fill at most three. Three
  // people show as 3 faces; five show as 2 faces and a count of 3.
  const faces = people.length > MOST_FACES ? MOST_FACES - 1 : MOST_FACES
  return (
    <span className="connected-faces">
      {people.slice(0, faces).map(profile => (
        <PersonAvatar key={profile.email} profile={profile} size={20} title={personName(profile)} />
      ))}
      <MoreCount count={people.length - faces} data-tooltip={people.slice(faces).map(personName).join(', ')} />
    </span>
  )
}
