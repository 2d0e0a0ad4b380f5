import '#client/chat/shared/stream/Stream.css'
import {
  type ReactNode,
  type RefObject,
  Suspense,
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import { useNavigate } from 'react-router'
import type { Message, MessageWindow } from '#client/chat/conversation/createMessageWindow.ts'
import { inBlocks, MessageBlock } from '#client/chat/conversation/MessageBlock.tsx'
import { outgoingMessages } from '#client/chat/conversation/outgoing.ts'
import { useText } from '#client/chat/copy.ts'
import { acknowledgeChatMessageDelivery } from '#client/chat/data.ts'
import { replyTo } from '#client/chat/message/composition.ts'
import { QuotedMessage } from '#client/chat/message/QuotedMessage.tsx'
import { StreamContext } from '#client/chat/message/StreamContext.ts'
import { copyMarked } from '#client/chat/shared/composer/copyStored.ts'
import { followSpeaker, useWaitingMessages } from '#client/chat/shared/outgoing/createOutbox.ts'
import { WaitingMessages } from '#client/chat/shared/outgoing/WaitingMessages.tsx'
import { firstBelow, holdPlace } from '#client/chat/shared/stream/holdPlace.ts'
import { Edge, End } from '#client/chat/shared/stream/StreamEdges.tsx'
import { useDays } from '#client/chat/shared/stream/useDays.ts'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import type { Signals } from '#client/chat/signals/useSignals.ts'
import { useMayWrite } from '#client/chat/useMayWrite.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { RiridaArrowDown } from '#client/ui/icons/RiridaArrowDown.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import type { Conversation, OutgoingChatMessage } from '#common/chat/functions.ts'

const SwipeToReply = lazyPage(() => import('#client/chat/conversation/SwipeToReply.tsx'), 'SwipeToReply')

interface MessageStreamProps {
  view: MessageWindow
  /** What waits on the device is kept under this name. */
  scope: string
  people: ReturnType<typeof usePeople>
  signals: Signals
  /** The conversation to which they belong. */
  channel: Conversation
  /** Is told the last message that stands in view, as long as somebody looks at it. */
  onRead: (message: Message) => void
  /** How many of them nobody has seen yet here. */
  unread?: number
  openThread?: (messageId: string) => void
  /** Is told when somebody goes to the end, and no longer wants the message that they came for. */
  onEnd?: () => void
  /** Stands above the first message. */
  head?: ReactNode
  /** The message that stands there, if these are the replies to one. */
  root?: Message
  /** Lies over the messages. */
  over?: ReactNode
  /** Shows while nothing has been written. */
  empty?: ReactNode
}

/** For those that came before it, if they are short: nobody is to scroll past the first. */
const roomAbove = (first?: Message) => Math.min((first?.number ?? 0) * 40, 40_000)

/** What was written, the newest at the bottom. It reads on at both ends. */
export function MessageStream({ view, scope, people, signals, channel, ...parts }: MessageStreamProps) {
  const { onRead, unread, openThread, onEnd, head, root, over, empty } = parts
  const t = useText()
  const state = useSyncExternalStore(view.subscribe, view.getSnapshot)
  const { messages, hasOlder, hasNewer, isLoading, error, firstUnreadId, anchor } = state
  const days = useDays()
  const isEmpty = !useWaitingMessages(scope).length && !messages.length
  const blocks = useMemo(() => inBlocks(messages), [messages])
  const blockOf = (id?: string | null) =>
    id ? blocks.findIndex(({ messages: some }) => some.some(each => each.id === id)) : -1
  // Brings into view what the person came for. The end is where they are anyway.
  const target = isLoading ? null : (anchor?.id ?? firstUnreadId)
  const [anchorAt, firstUnreadAt, targetAt] = [anchor?.id, firstUnreadId, target].map(blockOf)

  const [isNearEnd, setIsNearEnd] = useState(true)
  /** By fingers, or by a trackpad. */
  const [isMoved, setIsMoved] = useState(() => matchMedia('(pointer: coarse)').matches)
  const scroller = useRef<HTMLDivElement>(null)
  const place = useRef<ReturnType<typeof holdPlace>>(null)
  useLayoutEffect(() => {
    place.current = holdPlace(scroller.current!)
    return place.current.stop
  }, [])
  useReading(scroller, messages, onRead)

  const newest = isLoading || hasNewer ? undefined : messages.at(-1)?.id
  const lastNewest = useRef<string>(undefined)
  useLayoutEffect(() => {
    const hasArrived = !!newest && !!lastNewest.current
    lastNewest.current = newest
    // Whoever looks elsewhere finds the first new message where it is.
    if (hasArrived && !document.hidden && document.hasFocus()) place.current!.stayAtEnd()
  }, [newest])
  useLayoutEffect(() => {
    const message = target && scroller.current!.querySelector(`[data-chat-message-id="${CSS.escape(target)}"]`)
    if (!message) return
    const line = message.closest('.chat-said')?.previousElementSibling
    if (line?.classList.contains('chat-new-line')) place.current!.show(line, 8)
    else place.current!.show(message, scroller.current!.clientHeight / 3)
  }, [target, anchor])
  const toEnd = useCallback(async () => {
    if (view.getSnapshot().hasNewer) await view.toLatest()
    place.current?.toEnd()
    onEnd?.()
  }, [view, onEnd])
  // Whoever writes something wants to see it.
  useEffect(() => followSpeaker(scope, toEnd), [scope, toEnd])

  const navigate = useNavigate()
  const latest = useRef(navigate)
  useEffect(() => void (latest.current = navigate))
  const go = useCallback((address: string) => void latest.current(address), [])
  const { mayChange, mayWrite } = useMayWrite(channel)
  const stream = useMemo(() => ({ scope, view, mayChange, mayWrite, go }), [scope, view, mayChange, mayWrite, go])
  return (
    <StreamContext value={stream}>
      <div className="chat-stream-frame">
        <div
          ref={scroller}
          className="chat-stream"
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the keyboard scrolls it too
          tabIndex={0}
          role="log"
          aria-label={t('Messages')}
          onWheel={() => setIsMoved(true)}
          onCopy={copyMarked}
        >
          <div className="chat-stream-content">
            {hasOlder && (
              <Edge key={`${messages[0]?.id} ${!!error}`} onNear={view.loadOlder} room={roomAbove(messages[0])} />
            )}
            {!hasOlder && head}
            {/* When the first message arrives before the others, it takes the place of this, and does not push it down. */}
            {isLoading && <ContentSkeleton key={head ? 'others' : 'all'} variant="messages" />}
            {!isLoading && isEmpty && !error && empty}
            {blocks.length > 0 && (
              <div className="chat-blocks">
                {blocks.map(({ key, messages: some }, at) => (
                  <MessageBlock
                    key={key}
                    messages={some}
                    before={at ? blocks[at - 1]!.messages.at(-1) : hasOlder ? undefined : root}
                    after={blocks[at + 1]?.messages[0]}
                    isWanted={at >= blocks.length - 3 || (targetAt! >= 0 && Math.abs(at - targetAt!) < 2)}
                    firstUnreadId={at === firstUnreadAt ? firstUnreadId : null}
                    anchorId={at === anchorAt ? anchor?.id : null}
                    people={people}
                    days={days}
                    signals={signals}
                    isDirect={channel.type === 'DM'}
                    openThread={openThread}
                  />
                ))}
              </div>
            )}
            {hasNewer && <Edge key={`after ${messages.at(-1)?.id} ${!!error}`} onNear={view.loadNewer} />}
            {!hasNewer && (
              <WaitingMessages
                outbox={outgoingMessages}
                scope={scope}
                known={messages}
                above={send => {
                  const { replyToMessageId: id, quoteText } = send as Partial<OutgoingChatMessage>
                  return id && <QuotedMessage id={id} quote={quoteText} people={people} />
                }}
              />
            )}
            <End onChange={setIsNearEnd} />
            {error && (
              <Notice tone="danger" onRetry={() => view.retry()}>
                {localizeUiError(error) || t('Messages could not be loaded.')}
              </Notice>
            )}
          </div>
          {/* In the stream, so that it scrolls when the wheel turns over them. They are no news to be read out. */}
          <div className="contents" aria-live="off">
            {over}
            {(hasNewer || !isNearEnd) && !isLoading && (
              <Button variant="outline" size="sm" className="chat-to-latest" onClick={() => void toEnd()}>
                <RiridaArrowDown size={16} />
                {unread ? t('Jump to latest message ({0} unread)', unread) : t('Jump to latest message')}
              </Button>
            )}
          </div>
        </div>
        {isMoved && mayWrite && (
          <Suspense>
            <SwipeToReply
              scroller={scroller}
              onReply={id => {
                const message = state.find(id)
                if (message) replyTo(stream, message)('')
              }}
            />
          </Suspense>
        )}
      </div>
    </StreamContext>
  )
}

const SETTLED_MS = 150

/** Tells which message is the last in view, whenever that settles. The server hears what else has arrived. */
function useReading(
  scroller: RefObject<HTMLDivElement | null>,
  messages: readonly Message[],
  onRead: (message: Message) => void,
) {
  const hasSettled = useRef(false)
  const arrived = useRef('')
  useEffect(() => {
    const stream = scroller.current!
    /** What is here and not before their eyes has at least reached them. */
    const noteArrival = () => {
      const id = messages.at(-1)?.id
      if (!id || id === arrived.current) return
      arrived.current = id
      acknowledgeChatMessageDelivery({ messageId: id }).catch(() => (arrived.current = '')) // the next look says it again
    }
    let timer: ReturnType<typeof setTimeout>
    const look = () => {
      hasSettled.current = true
      if (document.hidden || !document.hasFocus()) return noteArrival()
      const end = stream.getBoundingClientRect().bottom
      const parts = stream.firstElementChild!.children
      // To ask a message far from the window where it stands has the browser lay it out: so its group is asked first.
      let group: Element | null = firstBelow(parts, end) ?? parts[parts.length - 1] ?? null
      let last: HTMLElement | undefined
      for (
        ;
        group && !last;
        group = group.previousElementSibling ?? group.closest('.chat-block')?.previousElementSibling ?? null
      )
        last = [...group.querySelectorAll<HTMLElement>('[data-chat-message-id]')].findLast(
          element => element.getBoundingClientRect().top + 20 < end,
        )
      const message = messages.find(({ id }) => id === last?.dataset.chatMessageId)
      if (message) onRead(message)
      if (message !== messages.at(-1)) noteArrival()
    }
    const lookSoon = () => {
      clearTimeout(timer)
      timer = setTimeout(look, SETTLED_MS)
    }
    // What arrives before somebody's eyes is never new to them, not even for a moment.
    if (hasSettled.current && stream.scrollTop > -2) look()
    else lookSoon()
    const connections = new AbortController()
    const { signal } = connections
    stream.addEventListener('scroll', lookSoon, { signal, passive: true })
    window.addEventListener('focus', lookSoon, { signal })
    document.addEventListener('visibilitychange', lookSoon, { signal })
    return () => {
      clearTimeout(timer)
      connections.abort()
    }
  }, [scroller, messages, onRead])
}
