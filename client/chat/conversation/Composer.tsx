import './Composer.css'
import { conversationScope, outgoingMessages } from '#client/chat/conversation/outgoing.ts'
import { useConversationFiles } from '#client/chat/conversation/useConversationFiles.ts'
import { MessageComposer } from '#client/chat/shared/composer/MessageComposer.tsx'
import { FileButton } from '#client/files/shared/FileButton.tsx'
import { FileTiles } from '#client/files/shared/FileTiles.tsx'
import type { Conversation } from '#common/chat/functions.ts'

interface ComposerProps {
  channel: Conversation
  parentMessageId?: string
  placeholder: string
}

/** Where people write in a conversation, or in one of its threads. */
export function Composer({ channel, parentMessageId, placeholder }: ComposerProps) {
  const uploads = useConversationFiles(channel, parentMessageId)
  return (
    <div className="chat-composer">
      <FileTiles files={uploads.files} onRemove={({ id }) => uploads.remove(id)} />
      <MessageComposer
        scope={conversationScope(channel.id, parentMessageId)}
        surface={parentMessageId ? 'thread' : 'main'}
        workspaceId={channel.workspace_id}
        specialMentions={channel.type === 'DM' ? undefined : 'everyone'}
        placeholder={placeholder}
        onSend={bodyRich => outgoingMessages.say({ channelId: channel.id, parentMessageId, bodyRich })}
        onPaste={uploads.paste}
        hasMore={uploads.files.length > 0}
        start={<FileButton onFiles={uploads.add} />}
        isFirst
      />
    </div>
  )
}
