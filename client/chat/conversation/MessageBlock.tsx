import { Fragment, memo, useMemo } from 'react'
import type { Message } from '#client/chat/conversation/createMessageWindow.ts'
import { directionsOf } from '#client/chat/conversation/directionsOf.ts'
import { useText } from '#client/chat/copy.ts'
import { groupMessages } from '#client/chat/message/groupMessages.ts'
import { MessageGroupView } from '#client/chat/message/MessageGroupView.tsx'
import type { useDays } from '#client/chat/shared/stream/useDays.ts'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { MessageStatusTicks } from '#client/chat/signals/MessageStatusTicks.tsx'
import type { Signals } from '#client/chat/signals/useSignals.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useDrawnNear } from '#client/ui/viewport/useDrawnNear.ts'
import { directionOf } from '#common/core/text/language.ts'

const MOST = 10

/** They begin at the same messages however many are known. */
export function inBlocks(messages: readonly Message[]) {
  const blocks: { key: number; messages: Message[] }[] = []
  for (const message of messages) {
    const key = Math.floor(message.number / MOST)
    if (blocks.at(-1)?.key === key) blocks.at(-1)!.messages.push(message)
    else blocks.push({ key, messages: [message] })
  }
  return blocks
}

interface MessageBlockProps {
  messages: readonly Message[]
  /** The one above them, and the one below. */
  before?: Message
  after?: Message
  /** They are drawn wherever they stand. */
  isWanted: boolean
  /** If it is among them. */
  firstUnreadId?: string | null
  /** The message that the person came for, if it is among them. */
  anchorId?: string | null
  people: ReturnType<typeof usePeople>
  days: ReturnType<typeof useDays>
  signals: Signals
  isDirect: boolean
  openThread?: (messageId: string) => void
}

const isSame = ({ messages: one, ...look }: MessageBlockProps, { messages: other, ...next }: MessageBlockProps) =>
  one.length === other.length &&
  one.every((message, at) => message === other[at]) &&
  (Object.keys({ ...look, ...next }) as (keyof typeof look)[]).every(name => look[name] === next[name])

/** Whether some text is marked. To ask has the browser lay out the page, so it is asked once after each change. */
let isTextMarked: boolean | undefined
document.addEventListener('selectionchange', () => (isTextMarked = undefined))

/** What the person marks, types or plays in it would be lost. */
const isInUse = (block: Element) =>
  block.contains(document.activeElement) ||
  ((isTextMarked ??= !getSelection()?.isCollapsed) && getSelection()?.containsNode(block, true)) ||
  [...block.querySelectorAll<HTMLMediaElement>('audio, video')].some(({ paused }) => !paused)

/** Some messages of a long conversation. Far from the window they only keep their room. */
export const MessageBlock = memo(function MessageBlock({ messages, isWanted, ...props }: MessageBlockProps) {
  const { part, isNear, height } = useDrawnNear<HTMLDivElement>(isInUse)
  const isDrawn = isNear || isWanted
  return (
    <div
      ref={part}
      className="chat-block"
      style={isDrawn ? undefined : { height: height ?? `calc(${messages.length} * 56px)` }}
    >
      {isDrawn && <Messages messages={messages} {...props} />}
    </div>
  )
}, isSame)

function Messages({ messages, before, after, firstUnreadId, anchorId, ...props }: Omit<MessageBlockProps, 'isWanted'>) {
  const { people, days, signals, isDirect, openThread } = props
  const { dayOf, dayName } = days
  const t = useText()
  const { language } = useLanguage()
  const email = useAuth().user?.email
  const groups = useMemo(
    () => groupMessages(messages, { before, after, firstUnreadId, dayOf }),
    [messages, before, after, firstUnreadId, dayOf],
  )
  const directions = useMemo(
    () => directionsOf([before, ...messages], directionOf(language)),
    [before, messages, language],
  )
  return groups.map(group => (
    <Fragment key={group.messages[0]!.id}>
      {group.day && <span className="chat-day">{dayName(group.day)}</span>}
      {group.isNew && <div className="chat-new-line">{t('New')}</div>}
      <MessageGroupView
        group={group}
        isOwn={group.sender === email}
        people={people}
        directions={directions}
        anchorId={anchorId ?? null}
        status={message => <MessageStatusTicks message={message} signals={signals} isDirect={isDirect} />}
        openThread={openThread}
      />
    </Fragment>
  ))
}
