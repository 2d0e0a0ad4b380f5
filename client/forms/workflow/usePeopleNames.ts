import { personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

/** What people are called who are known by their address. */
export function usePeopleNames() {
  const { members } = useMemberDirectory()
  return (email = '', name = '') => {
    const member = members.find(each => each.email === email)
    return member ? personName(member) : name || email
  }
}
