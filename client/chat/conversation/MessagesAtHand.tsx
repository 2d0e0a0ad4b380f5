import { CallButtons, ChannelCall } from '#client/calls/shared/CallButtons.tsx'
import { AssignedMessages } from '#client/chat/conversation/AssignedMessages.tsx'
import type { KeptMessagesProps } from '#client/chat/conversation/KeptMessages.tsx'
import { PinnedMessages } from '#client/chat/conversation/PinnedMessages.tsx'
import { useConversationName } from '#client/chat/shared/conversationName.ts'
import { useAuth } from '#client/core/session/useAuth.ts'

/** What people want to come back to in a conversation. */
export default function MessagesAtHand(props: KeptMessagesProps) {
  const { user } = useAuth()
  const {
    id,
    type,
    saved_messages,
    member_emails,
    request_state,
    blocked_by_ids,
    is_read_only,
    workspace_id,
    channel_kind,
  } = props.channel
  const name = useConversationName()(props.channel)
  // Two people who have not agreed to talk to each other do not ring either.
  const isOpen = type === 'DM' && !saved_messages && request_state !== 'pending' && !blocked_by_ids?.length
  const partner = isOpen && member_emails?.find(email => email !== user?.email)
  return (
    <>
      <AssignedMessages {...props} />
      <PinnedMessages {...props} />
      {partner && <CallButtons scopeType="CHAT_CHANNEL" scopeId={id} label={name} invitees={[partner]} />}
      {type !== 'DM' && !is_read_only && (
        <ChannelCall channelId={id} workspaceId={workspace_id} label={name} isRoom={channel_kind === 'ROOM'} />
      )}
    </>
  )
}
