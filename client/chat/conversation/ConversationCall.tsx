import { CallButtons, ChannelCall } from '#client/calls/shared/CallButtons.tsx'
import { useConversationName } from '#client/chat/shared/conversationName.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import type { Conversation } from '#common/chat/functions.ts'

/** Calls the other person of a conversation, or begins or joins what people of a channel talk about. */
export function ConversationCall({ channel }: { channel: Conversation }) {
  const { user } = useAuth()
  const name = useConversationName()(channel)
  const { id, type, saved_messages, member_emails, request_state, blocked_by_ids, is_read_only } = channel
  if (type !== 'DM')
    return (
      !is_read_only && (
        <ChannelCall
          channelId={id}
          workspaceId={channel.workspace_id}
          label={name}
          isRoom={channel.channel_kind === 'ROOM'}
        />
      )
    )
  // Two people who have not agreed to talk to each other do not ring either.
  const isOpen = !is_read_only && !saved_messages && request_state !== 'pending' && !blocked_by_ids?.length
  const partner = isOpen && member_emails?.find(email => email !== user?.email)
  return partner && <CallButtons scopeType="CHAT_CHANNEL" scopeId={id} label={name} invitees={[partner]} />
}
