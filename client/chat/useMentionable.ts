import { useConversationMembers } from '#client/chat/details/useConversationMembers.ts'
import { useIsOrlekOffered } from '#client/core/access/useIsOrlekOffered.ts'
import type { Conversation } from '#common/chat/functions.ts'

/** Who and what can be mentioned in a conversation, as a `MentionInput` wants to know it. */
export function useMentionable(channel: Conversation) {
  const { members, isLoading } = useConversationMembers(channel)
  const isOrlekOffered = useIsOrlekOffered()
  return {
    workspaceId: channel.workspace_id,
    specialMentions: [...(isOrlekOffered ? ['assistant'] : []), ...(channel.type === 'DM' ? [] : ['everyone'])],
    readers: isLoading ? undefined : members.map(({ email }) => email),
  }
}
