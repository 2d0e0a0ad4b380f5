import './InboxConversation.css'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { Conversation } from '#client/chat/conversation/Conversation.tsx'
import { SourceMessage } from '#client/chat/conversation/SourceMessage.tsx'
import Thread from '#client/chat/conversation/Thread.tsx'
import UnsentText from '#client/chat/conversation/UnsentText.tsx'
import { conversationScope } from '#client/chat/conversationScope.ts'
import { useConversations } from '#client/chat/shared/conversations.ts'
import { chatUrl } from '#client/chat/shared/openConversation.ts'
import { isElsewhere, useShellContext } from '#client/ui/frame/ShellContext.ts'
import type { Slots } from '#client/ui/frame/Slot.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'

/** The message that a notification tells of, where it was written, to be answered there. */
export default function InboxConversation({ item, words, close }: Slots['InboxConversation']) {
  const navigate = useNavigate()
  const shell = useShellContext()
  const { conversations, isLoading } = useConversations()
  const [place, setPlace] = useState(() => {
    const address = new URLSearchParams(item.url?.split('?')[1])
    return { thread: address.get('thread'), message: address.get('message') ?? undefined }
  })
  const id = new URLSearchParams(item.url?.split('?')[1]).get('channel')
  const channel = conversations.find(each => each.id === id)
  if (!channel && isLoading) return <ContentSkeleton variant="messages" />
  // The server tells this tab nothing of what is said in another workspace.
  const { thread, message } = place
  const source = thread ?? message
  if (!channel || isElsewhere(shell, channel.workspace_id))
    return (
      <div className="overflow-auto">
        {words}
        {channel && source && <SourceMessage channel={channel} id={source} />}
        {!channel && id && <UnsentText scope={conversationScope(id, thread ?? undefined)} />}
      </div>
    )
  const openPage = () => void navigate(chatUrl({ channel: channel.id, thread: thread ?? undefined, message }))
  return (
    <div className="inbox-conversation">
      {thread ? (
        <Thread
          key={thread}
          channel={channel}
          rootId={thread}
          messageId={message}
          close={close}
          openConversation={() => setPlace({ thread: null, message: thread })}
        />
      ) : (
        <Conversation
          channel={channel}
          messageId={message}
          openThread={(root, reply) => setPlace({ thread: root, message: reply })}
          search={openPage}
          showDetails={openPage}
        />
      )}
    </div>
  )
}
