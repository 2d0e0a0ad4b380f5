import { memo, Suspense } from 'react'
import { addChatReaction } from '#client/chat/data.ts'
import { ChatLinkPreview } from '#client/chat/links/ChatLinkPreview.tsx'
import { linksIn } from '#client/chat/links/linksIn.ts'
import { AssignmentLine } from '#client/chat/message/AssignmentLine.tsx'
import { replyTo, toggleMessage, useChoice } from '#client/chat/message/composition.ts'
import { openConversationMedia } from '#client/chat/message/openConversationMedia.ts'
import { QuotedMessage } from '#client/chat/message/QuotedMessage.tsx'
import { SharedMessage } from '#client/chat/message/SharedMessage.tsx'
import { useStream } from '#client/chat/message/StreamContext.ts'
import { Bubble } from '#client/chat/shared/stream/Bubble.tsx'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { usePostKinds } from '#client/chat/usePostKinds.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { mayNameClip } from '#client/core/navigation/linkPatterns.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { countReplies } from '#common/chat/countUnread.ts'
import { displayMessageBody } from '#common/chat/displayMessageBody.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { TextDirection } from '#common/core/text/letterDirection.ts'

interface MessageBubbleProps {
  message: RecordOf<'ChatMessage'>
  isOwn: boolean
  direction?: TextDirection
  /** The person came for it. */
  isAnchor: boolean
  people: ReturnType<typeof usePeople>
  /** Without it there are no threads, as within one. */
  openThread?: (messageId: string) => void
}

const DecisionPollCard = lazyPage(() => import('#client/chat/message/DecisionPollCard.tsx'), 'DecisionPollCard')
const VoiceNoteTranscription = lazyPage(
  () => import('#client/chat/message/VoiceNoteTranscription.tsx'),
  'VoiceNoteTranscription',
)
const MessageActions = lazyPage(() => import('#client/chat/message/MessageActions.tsx'), 'MessageActions')

/** A message that is a list of links says more by itself than by its cards. */
const MOST_CARDS = 3

function PostTitle({ message }: Pick<MessageBubbleProps, 'message'>) {
  const kinds = usePostKinds()
  return (
    <header className="chat-post">
      <Badge variant="secondary">{kinds[message.post_kind ?? 'UPDATE']}</Badge>
      <h3 dir="auto">{message.post_title}</h3>
    </header>
  )
}

/** One message of a conversation. It is drawn again when it changes itself, and not with every other one. */
export const MessageBubble = memo(function MessageBubble(props: MessageBubbleProps) {
  const { message, isOwn, direction, isAnchor, people, openThread } = props
  const { id, thread_emails = [], reply_to_message_id: answered, shared_message: shared } = message
  const stream = useStream()
  const choice = useChoice(stream.scope, id)
  return (
    <Bubble
      said={{ ...message, body_rich: displayMessageBody(message) }}
      isOwn={isOwn}
      people={people}
      above={
        <>
          {answered && <QuotedMessage id={answered} quote={message.reply_quote_text} people={people} />}
          {shared && <SharedMessage shared={shared} people={people} />}
          {message.post_title && <PostTitle message={message} />}
        </>
      }
      within={
        <>
          {linksIn(message.body_rich)
            .filter(address => !(address.startsWith(location.origin) && mayNameClip(address))) // which plays by itself
            .slice(0, MOST_CARDS)
            .map(address => (
              <ChatLinkPreview key={address} address={address} />
            ))}
          {message.shared_kinds?.includes('voice') && (
            <Suspense>
              <VoiceNoteTranscription message={message} isOwn={isOwn} />
            </Suspense>
          )}
          {message.decision_poll && (
            <Suspense>
              <DecisionPollCard message={message} poll={message.decision_poll} isOwn={isOwn} people={people} />
            </Suspense>
          )}
        </>
      }
      below={<AssignmentLine message={message} people={people} />}
      react={stream.mayChange ? (emoji, isOn) => addChatReaction({ messageId: id, emoji, isOn }) : undefined}
      reply={stream.mayWrite ? replyTo(stream, message) : undefined}
      openFile={file =>
        openConversationMedia({ stream, people, messageId: id, file, reply: answered => replyTo(stream, answered)('') })
      }
      actions={{
        preload: MessageActions.preload,
        draw: children => <MessageActions {...{ message, stream, isOwn, people, children }} />,
      }}
      thread={
        openThread && {
          count: countReplies(message),
          emails: thread_emails,
          open: () => openThread(id),
          isClosed: !stream.mayWrite,
        }
      }
      selection={choice && { isSelected: choice === 'chosen', toggle: () => toggleMessage(stream.scope, message) }}
      attributes={{
        id: `message-${id}`,
        dir: direction,
        'data-chat-message-id': id,
        'data-anchor': isAnchor || undefined,
      }}
    />
  )
})
