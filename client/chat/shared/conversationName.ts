import { textIn, useText } from '#client/chat/copy.ts'
import type { Conversation } from '#common/chat/functions.ts'
import { hasFirstName } from '#common/chat/hasFirstName.ts'
import { userDisplayName } from '#common/core/text/displayName.ts'

type Named = Pick<Conversation, 'type' | 'name' | 'channel_kind' | 'saved_messages' | 'otherParticipant'>

/** What people know a conversation by. */
export function conversationName(channel: Named, t = textIn()) {
  if (channel.saved_messages) return t('Saved Messages')
  const { otherParticipant: other, name } = channel
  if (channel.type === 'DM') return userDisplayName(other, other?.email)
  return hasFirstName(channel) ? t('General') : name || t('Channel')
}

export function useConversationName() {
  const t = useText()
  return (channel: Named) => conversationName(channel, t)
}
