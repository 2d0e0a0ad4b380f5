import { Children, type CSSProperties, type ReactNode } from 'react'
import type { Message } from '#client/chat/conversation/createMessageWindow.ts'
import type { MessageGroup } from '#client/chat/conversation/groupMessages.ts'
import { MessageBubble } from '#client/chat/conversation/MessageBubble.tsx'
import type { usePeople } from '#client/chat/conversation/usePeople.ts'
import { useText } from '#client/chat/copy.ts'
import { useDates } from '#client/core/text/useDates.ts'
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
          isOwn={isOwn}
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
