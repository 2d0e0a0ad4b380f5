import { useMemo } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import type { Conversation } from '#common/chat/functions.ts'
import { userDisplayName } from '#common/core/text/displayName.ts'

interface Writer {
  email: string
  name: string
  avatar_url?: string | null
  /** The workspace of a partner to which they belong. */
  partner_name?: string
}

/** Who writes in a conversation, by address, also somebody who has left. */
export function usePeople({ workspace_id, otherParticipant }: Pick<Conversation, 'workspace_id' | 'otherParticipant'>) {
  const { user } = useAuth()
  const personOf = usePersonOf(workspace_id)
  return useMemo(() => {
    const known = new Map([user, otherParticipant].flatMap(each => (each ? [[each.email, each]] : [])))
    return (email: string): Writer => {
      const person = personOf(email)
      const { avatar_url = person.avatar_url, ...named } = known.get(email) ?? person
      return { email, name: userDisplayName(named, person.name), avatar_url, partner_name: person.partner_name }
    }
  }, [personOf, user, otherParticipant])
}
