import { AssignedMessages } from '#client/chat/conversation/AssignedMessages.tsx'
import { ConversationCall } from '#client/chat/conversation/ConversationCall.tsx'
import type { KeptMessagesProps } from '#client/chat/conversation/KeptMessages.tsx'
import { PinnedMessages } from '#client/chat/conversation/PinnedMessages.tsx'
import { Posts } from '#client/chat/conversation/Posts.tsx'

/** What people want to come back to in a conversation. */
export default function MessagesAtHand(props: KeptMessagesProps) {
  return (
    <>
      <AssignedMessages {...props} />
      <PinnedMessages {...props} />
      <Posts {...props} />
      <ConversationCall channel={props.channel} />
    </>
  )
}
