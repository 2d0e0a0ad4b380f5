import { useMemo } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { Conversation } from '#common/chat/functions.ts'
import { userDisplayName } from '#common/core/text/displayName.ts'

interface Writer {
  email: string
  name: string
  avatar_url?: string | null
  /** The workspace of a partner to which they belong. */
  partner_name?: string
}

/** Who writes in a conversation, by address. Somebody who has left is known by their address alone. */
export function usePeople({ workspace_id, otherParticipant }: Pick<Conversation, 'workspace_id' | 'otherParticipant'>) {
  const { user } = useAuth()
  const { members, isLoading } = useMemberDirectory(workspace_id ?? undefined)
  return useMemo(() => {
    const known = new Map([...members, user, otherParticipant].flatMap(each => (each ? [[each.email, each]] : [])))
    return (email: string): Writer => {
      const person = known.get(email)
      // For the moment until people are known, nobody is called by an address.
      const name = userDisplayName(person, isLoading ? '' : email)
      const partner_name = person && 'partner_name' in person ? person.partner_name : undefined
      return { email, name, avatar_url: person?.avatar_url, partner_name }
    }
  }, [members, isLoading, user, otherParticipant])
}
