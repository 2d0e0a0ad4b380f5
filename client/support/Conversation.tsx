import '#client/chat/shared/stream/Stream.css'
import { Fragment, useEffect, useLayoutEffect, useRef } from 'react'
import { SaidText } from '#client/chat/shared/stream/Bubble.tsx'
import { holdPlace } from '#client/chat/shared/stream/holdPlace.ts'
import { Said } from '#client/chat/shared/stream/Said.tsx'
import { Edge, UNCOUNTED_ROOM } from '#client/chat/shared/stream/StreamEdges.tsx'
import { useDays } from '#client/chat/shared/stream/useDays.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { MessageFiles } from '#client/files/shared/message/MessageFiles.tsx'
import { Composer } from '#client/support/Composer.tsx'
import { useText } from '#client/support/copy.ts'
import type { TicketPart } from '#client/support/TicketPart.ts'
import { useCodeLabel } from '#client/support/useCodeLabel.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { detectTextDirection } from '#client/ui/text/textDirection.ts'
import type { SupportMessage } from '#common/support/tickets.ts'

interface ConversationProps extends TicketPart {
  loadOlder: () => Promise<unknown>
}

const isWritten = ({ kind }: SupportMessage) => kind === 'SUPPORT_MESSAGE' || kind === 'SUPPORT_INTERNAL_NOTE'

/** What was said and done in a case, the newest at the bottom, and where people answer. */
export function Conversation({ ticket, run, busy, loadOlder }: ConversationProps) {
  const t = useText()
  const { dayOf, dayName } = useDays()
  const stream = useRef<HTMLDivElement>(null)
  const place = useRef<ReturnType<typeof holdPlace>>(null)
  useLayoutEffect(() => {
    place.current = holdPlace(stream.current!)
    return place.current.stop
  }, [])
  const { messages } = ticket
  const last = messages.at(-1)
  // Whoever writes something wants to see it.
  useEffect(() => {
    if (last?.own) place.current?.toEnd()
  }, [last?.id, last?.own])

  return (
    <section className="support-ticket-talk" aria-label={t('Conversation')}>
      <div className="chat-stream-frame">
        {/* The keyboard scrolls it too. */}
        {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex */}
        <div ref={stream} className="chat-stream" tabIndex={0} role="log" aria-label={t('Conversation')}>
          <div className="chat-stream-content">
            {ticket.before && <Edge key={messages.length} onNear={() => void run(loadOlder)} room={UNCOUNTED_ROOM} />}
            <div className="chat-known">
              {messages.map((message, at) => {
                const earlier = messages[at - 1]
                const isNewDay = !earlier || dayOf(earlier.createdAt) !== dayOf(message.createdAt)
                const isContinued = !isNewDay && isWritten(earlier) && earlier.author === message.author
                return (
                  <Fragment key={message.id}>
                    {isNewDay && <span className="chat-day">{dayName(message.createdAt)}</span>}
                    {isWritten(message) ? (
                      <Written message={message} isContinued={isContinued && earlier.kind === message.kind} />
                    ) : (
                      <Event message={message} />
                    )}
                  </Fragment>
                )
              })}
            </div>
          </div>
        </div>
      </div>
      <Composer ticket={ticket} run={run} busy={busy} />
    </section>
  )
}

function useMoment() {
  const { formatDate } = useDates()
  return (at: string) => (
    <time dateTime={at} title={formatDate(at, { dateStyle: 'full', timeStyle: 'short' })}>
      {formatDate(at, { timeStyle: 'short' })}
    </time>
  )
}

function Written({ message, isContinued }: { message: SupportMessage; isContinued: boolean }) {
  const t = useText()
  const moment = useMoment()
  const { own, author, body, attachments, kind, opening, createdAt } = message
  return (
    <Said isOwn={own} name={author} time={moment(createdAt)} end={own && moment(createdAt)} isContinued={isContinued}>
      <div
        className="chat-bubble"
        dir={detectTextDirection(body)}
        data-note={kind === 'SUPPORT_INTERNAL_NOTE' || undefined}
      >
        {kind === 'SUPPORT_INTERNAL_NOTE' && (
          <small className="support-note-mark">
            <RiridaLock size={12} />
            {t('Internal note · staff only')}
          </small>
        )}
        {opening && <small className="support-note-mark">{t('Description')}</small>}
        <SaidText body={body} hasFiles={attachments.length > 0} />
        {attachments.length > 0 && <MessageFiles files={attachments} />}
      </div>
    </Said>
  )
}

/** A step of the case, in one line. */
function Event({ message: { author, status, priority, activity, body, createdAt } }: { message: SupportMessage }) {
  const t = useText()
  const { label } = useCodeLabel()
  const moment = useMoment()
  const parts = [
    status && label(status),
    activity && label(activity),
    priority && (status ? `${t('Priority')}: ${label(priority)}` : label(priority)),
  ].filter(Boolean)
  return (
    <p className="support-event">
      <bdi>{author}</bdi> · {parts.join(' · ')}
      {body && (
        <>
          {' · '}
          <bdi>{body}</bdi>
        </>
      )}{' '}
      <span className="chat-time">{moment(createdAt)}</span>
    </p>
  )
}
