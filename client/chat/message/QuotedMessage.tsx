import { ChatReplyReference } from '#client/chat/message/ChatReplyReference.tsx'
import { useStream, useStreamMessage } from '#client/chat/message/StreamContext.ts'
import type { usePeople } from '#client/chat/shared/usePeople.ts'

interface QuotedMessageProps {
  id: string
  /** The part of it that is answered. */
  quote?: string | null
  people: ReturnType<typeof usePeople>
}

/** The message that another one answers, in the same conversation. Pressing it leads there. */
export function QuotedMessage({ id, quote, people }: QuotedMessageProps) {
  const stream = useStream()
  const { message, isLoading } = useStreamMessage(stream, id)
  return (
    <ChatReplyReference
      entry={message}
      isLoading={isLoading}
      name={message && people(message.sender_id).name}
      quote={quote}
      onOpen={message && (() => void stream.view.open(id))}
    />
  )
}
