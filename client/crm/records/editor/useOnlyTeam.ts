import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

/** The team of somebody who is in no other. */
export function useOnlyTeam(email = '') {
  const { teams } = useMemberDirectory()
  const [first, ...others] = teams.filter(({ member_emails }) => member_emails.includes(email))
  return first && !others.length ? first.id : null
}
