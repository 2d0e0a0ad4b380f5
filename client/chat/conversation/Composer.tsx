import './Composer.css'
import { conversationScope, say } from '#client/chat/conversation/outgoing.ts'
import { MessageComposer } from '#client/chat/shared/composer/MessageComposer.tsx'
import type { Conversation } from '#common/chat/functions.ts'

interface ComposerProps {
  channel: Conversation
  parentMessageId?: string
  placeholder: string
}

/** Where people write in a conversation, or in one of its threads. */
export const Composer = ({ channel, parentMessageId, placeholder }: ComposerProps) => (
  <div className="chat-composer">
    <MessageComposer
      scope={conversationScope(channel.id, parentMessageId)}
      surface={parentMessageId ? 'thread' : 'main'}
      workspaceId={channel.workspace_id}
      specialMentions={channel.type === 'DM' ? undefined : 'everyone'}
      placeholder={placeholder}
      onSend={bodyRich => say({ channelId: channel.id, parentMessageId, bodyRich })}
      isFirst
    />
  </div>
)
