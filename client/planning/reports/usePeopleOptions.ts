/*
 * Turns emails into options with names; profiles are matched to emails by their position, so
 * sorting by name has to come last.
 */
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

/** People by their names, for whoever chooses one. */
export function usePeopleOptions(emails: readonly string[]) {
  const { everybody } = useMemberDirectory()
  return findProfiles(everybody, emails)
    .map((person, at) => ({ value: emails[at]!, name: personName(person) }))
    .toSorted((one, other) => one.name.localeCompare(other.name))
}
