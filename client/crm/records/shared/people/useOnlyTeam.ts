import { use } from 'react'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

/** The team of a colleague, or of the person themselves, if they are in no other. */
export function useOnlyTeam(colleague?: string) {
  const own = use(AuthContext)?.user?.email
  const email = colleague ?? own ?? ''
  const { teams } = useMemberDirectory()
  const [first, ...others] = teams.filter(({ member_emails }) => member_emails.includes(email))
  return first && !others.length ? first.id : null
}
