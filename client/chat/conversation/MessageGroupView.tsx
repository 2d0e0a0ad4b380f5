import { Children, type CSSProperties, type ReactNode } from 'react'
import type { Message } from '#client/chat/conversation/createMessageWindow.ts'
import type { MessageGroup } from '#client/chat/conversation/groupMessages.ts'
import type { usePeople } from '#client/chat/conversation/usePeople.ts'
import { useText } from '#client/chat/copy.ts'
import { addChatReaction } from '#client/chat/data.ts'
import { MessageText } from '#client/chat/shared/composer/MessageText.tsx'
import { ReactionButton } from '#client/chat/shared/composer/reactions/ReactionButton.tsx'
import { Reactions } from '#client/chat/shared/composer/reactions/Reactions.tsx'
import { useReactions } from '#client/chat/shared/composer/reactions/useReactions.ts'
import { FileTiles } from '#client/chat/shared/files/FileTiles.tsx'
import { useDates } from '#client/core/text/useDates.ts'
import { RiridaReply } from '#client/ui/icons/RiridaReply.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import type { TextDirection } from '#client/ui/text/textDirection.ts'

interface MessageGroupViewProps {
  group: MessageGroup
  isOwn: boolean
  people: ReturnType<typeof usePeople>
  directions: ReadonlyMap<string, TextDirection>
  /** The message that the person came for. */
  anchorId: string | null
  /** Without it there are no threads, as within one. */
  openThread?: (messageId: string) => void
}

/** What somebody has written without a break. Others stand at the side where lines begin, with their face. */
export function MessageGroupView({ group, isOwn, people, directions, anchorId, openThread }: MessageGroupViewProps) {
  const { formatDate } = useDates()
  const { name, avatar_url } = people(group.sender)
  const time = (message: Message) => formatDate(message.created_date, { timeStyle: 'short' })
  return (
    <Said
      isOwn={isOwn}
      name={name}
      avatarUrl={avatar_url}
      time={time(group.messages[0]!)}
      end={isOwn && time(group.messages.at(-1)!)}
      isContinued={group.isContinued}
    >
      {group.messages.map(message => (
        <MessageBubble
          key={message.id}
          message={message}
          direction={directions.get(message.id)}
          isAnchor={message.id === anchorId}
          people={people}
          openThread={openThread}
        />
      ))}
    </Said>
  )
}

interface SaidProps {
  isOwn: boolean
  name: string
  avatarUrl?: string | null
  time?: string
  /** Stands below one's own messages. */
  end?: ReactNode
  /** It only goes on with what stands above. */
  isContinued?: boolean
  children: ReactNode
}

export function Said({ isOwn, name, avatarUrl, time, end, isContinued, children }: SaidProps) {
  const t = useText()
  return (
    <article
      className="chat-said"
      data-own={isOwn || undefined}
      data-continued={isContinued || undefined}
      style={{ '--messages': Children.count(children) } as CSSProperties}
      aria-label={isOwn ? t('You') : name}
    >
      {!isOwn && !isContinued && (
        <>
          <Face name={name} src={avatarUrl} size={28} />
          <div className="chat-said-by">
            <bdi>{name}</bdi>
            <span className="chat-time">{time}</span>
          </div>
        </>
      )}
      {children}
      {end && <div className="chat-said-end">{end}</div>}
    </article>
  )
}

interface MessageBubbleProps extends Pick<MessageGroupViewProps, 'people' | 'openThread'> {
  message: Message
  direction?: TextDirection
  isAnchor: boolean
}

function MessageBubble({ message, direction, isAnchor, people, openThread }: MessageBubbleProps) {
  const t = useText()
  const {
    id,
    workspace_id,
    body_rich,
    edited_at,
    attachments = [],
    last_reply_number: replies = 0,
    thread_emails = [],
  } = message
  const reactions = useReactions(message, (emoji, isOn) => addChatReaction({ messageId: id, emoji, isOn }))
  return (
    <>
      <div className="chat-bubble-line">
        <div
          id={`message-${id}`}
          className="chat-bubble"
          dir={direction}
          data-chat-message-id={id}
          data-anchor={isAnchor || undefined}
        >
          {body_rich && <MessageText body={body_rich} workspaceId={workspace_id} />}
          <FileTiles files={attachments} isLarge />
          {edited_at && <span className="chat-time"> {t('edited')}</span>}
        </div>
        <ReactionButton reactions={reactions} />
        {openThread && (
          <RiridaIconButton label={t('Reply in thread')} onClick={() => openThread(id)}>
            <RiridaReply size={16} className="rtl:-scale-x-100" />
          </RiridaIconButton>
        )}
      </div>
      <Reactions reactions={reactions} workspaceId={workspace_id} />
      {openThread && replies > 0 && (
        <button type="button" className="chat-thread-link" onClick={() => openThread(id)}>
          <span className="flex">
            {thread_emails.slice(0, 3).map(email => (
              <Face key={email} name={people(email).name} src={people(email).avatar_url} size={20} />
            ))}
          </span>
          {replies === 1 ? t('1 reply') : t('{0} replies', replies)}
        </button>
      )}
    </>
  )
}
