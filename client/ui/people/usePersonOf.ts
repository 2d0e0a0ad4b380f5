import { useCallback } from 'react'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { MemberDirectoryEntry } from '#common/people/memberDirectory.ts'

type Known = Pick<MemberDirectoryEntry, 'email' | 'name'> & Partial<MemberDirectoryEntry>

const maps = new WeakMap<readonly MemberDirectoryEntry[], Map<string, MemberDirectoryEntry>>()

/** Thousands of rows can ask for thousands of people. */
function byEmail(everybody: readonly MemberDirectoryEntry[]) {
  const known = maps.get(everybody) ?? new Map(everybody.map(person => [person.email, person]))
  maps.set(everybody, known)
  return known
}

/**
 * Gives who has an address, for all that says who has done something: what they did keeps the name of somebody who has left.
 * Whoever is to be chosen comes from `useMemberDirectory`.
 */
export function usePersonOf(workspaceId?: string | null) {
  const { everybody, isLoading } = useMemberDirectory(workspaceId ?? undefined)
  return useCallback(
    // For the moment until people are known, nobody is called by an address. Guests do not get to know all of them.
    (email: string, name = email): Known => byEmail(everybody).get(email) ?? { email, name: isLoading ? '' : name },
    [everybody, isLoading],
  )
}
