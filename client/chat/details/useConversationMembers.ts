import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { Conversation } from '#common/chat/functions.ts'

/** Who reads a conversation, by name. Somebody who has left the workspace is still named in it, and does not. */
export function useConversationMembers(channel: Conversation) {
  const { type, is_private, created_by, member_emails = [], access_team_ids = [], otherParticipant: partner } = channel
  const { members, teams, isLoading } = useMemberDirectory(channel.workspace_id ?? undefined)
  const admitted = teams.filter(team => access_team_ids.includes(team.id)).flatMap(team => team.member_emails ?? [])
  const named = new Set([...(type === 'TEAM' ? [] : [created_by]), ...member_emails, ...admitted])
  const isClosed = is_private || type === 'DM'
  const readers = members.filter(({ email, is_intern, is_interaction_member }) =>
    isClosed || is_interaction_member ? named.has(email) : !is_intern,
  )
  // Two people can write to each other who share no workspace, or not the open one.
  if (type === 'DM' && partner && !readers.some(({ email }) => email === partner.email))
    return { members: [...readers, { ...partner, name: partner.full_name }], isLoading }
  return { members: readers, isLoading }
}
