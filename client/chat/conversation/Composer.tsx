import './Composer.css'
import { conversationScope, outgoingMessages } from '#client/chat/conversation/outgoing.ts'
import { useConversationFiles } from '#client/chat/conversation/useConversationFiles.ts'
import { MessageComposer } from '#client/chat/shared/composer/MessageComposer.tsx'
import { FileButton } from '#client/chat/shared/files/FileButton.tsx'
import { FileTiles } from '#client/chat/shared/files/FileTiles.tsx'
import type { StoredFile } from '#client/chat/shared/files/storedFiles.ts'
import type { Conversation } from '#common/chat/functions.ts'

interface ComposerProps {
  channel: Conversation
  parentMessageId?: string
  placeholder: string
}

/** A message takes no more files than this. The others follow in messages of their own. */
const MOST_FILES = 10

/** Where people write in a conversation, or in one of its threads. */
export function Composer({ channel, parentMessageId, placeholder }: ComposerProps) {
  const uploads = useConversationFiles(channel, parentMessageId)

  function send(text: string, files: StoredFile[]) {
    for (let at = 0; at === 0 || at < files.length; at += MOST_FILES) {
      const some = files.slice(at, at + MOST_FILES)
      outgoingMessages.say({
        channelId: channel.id,
        parentMessageId,
        bodyRich: at ? '' : text,
        ...(some.length && { files: some }),
      })
    }
  }

  return (
    <div className="chat-composer">
      <FileTiles files={uploads.files} onRemove={({ id }) => uploads.remove(id)} />
      <MessageComposer
        scope={conversationScope(channel.id, parentMessageId)}
        surface={parentMessageId ? 'thread' : 'main'}
        workspaceId={channel.workspace_id}
        specialMentions={channel.type === 'DM' ? undefined : 'everyone'}
        placeholder={placeholder}
        onSend={text => (uploads.files.length ? uploads.send(files => send(text, files)) : send(text, []))}
        onPaste={uploads.paste}
        hasMore={uploads.files.length > 0}
        start={<FileButton onFiles={uploads.add} />}
        isFirst
      />
    </div>
  )
}
