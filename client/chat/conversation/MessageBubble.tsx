import type { Message } from '#client/chat/conversation/createMessageWindow.ts'
import { addChatReaction } from '#client/chat/data.ts'
import { Bubble } from '#client/chat/shared/stream/Bubble.tsx'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import type { TextDirection } from '#client/ui/text/textDirection.ts'

interface MessageBubbleProps {
  message: Message
  isOwn: boolean
  direction?: TextDirection
  /** The person came for it. */
  isAnchor: boolean
  people: ReturnType<typeof usePeople>
  /** Without it there are no threads, as within one. */
  openThread?: (messageId: string) => void
}

/** One message of a conversation. */
export function MessageBubble({ message, isOwn, direction, isAnchor, people, openThread }: MessageBubbleProps) {
  const { id, last_reply_number = 0, thread_emails = [] } = message
  return (
    <Bubble
      said={message}
      isOwn={isOwn}
      people={people}
      react={(emoji, isOn) => addChatReaction({ messageId: id, emoji, isOn })}
      thread={openThread && { count: last_reply_number, emails: thread_emails, open: () => openThread(id) }}
      attributes={{
        id: `message-${id}`,
        dir: direction,
        'data-chat-message-id': id,
        'data-anchor': isAnchor || undefined,
      }}
    />
  )
}
