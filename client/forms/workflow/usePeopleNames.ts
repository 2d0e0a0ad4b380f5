import { createContext, useContext } from 'react'
import { personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

/** What those are called whom the open response names, also if the person knows them from nowhere else. */
export const ResponseNames = createContext<Record<string, string>>({})

/** What people are called who are known by their address. */
export function usePeopleNames() {
  const { everybody } = useMemberDirectory()
  const names = useContext(ResponseNames)
  return (email = '', name = '') => {
    const member = everybody.find(each => each.email === email)
    return member ? personName(member) : name || names[email] || email
  }
}
