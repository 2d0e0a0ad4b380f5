import { useConversationMembers } from '#client/chat/details/useConversationMembers.ts'
import type { Conversation } from '#common/chat/functions.ts'

/** Who and what can be mentioned in a conversation, as a `MentionInput` wants to know it. */
export function useMentionable(channel: Conversation) {
  const { members, isLoading } = useConversationMembers(channel)
  return {
    workspaceId: channel.workspace_id,
    specialMentions: channel.type === 'DM' ? undefined : 'everyone',
    readers: isLoading ? undefined : members.map(({ email }) => email),
  }
}
