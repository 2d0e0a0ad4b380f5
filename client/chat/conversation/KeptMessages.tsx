import './KeptMessages.css'
import { type ReactNode, useState } from 'react'
import { useText } from '#client/chat/lateCopy.ts'
import { MessageText } from '#client/chat/shared/message/MessageText.tsx'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { useMayWrite } from '#client/chat/useMayWrite.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { attachmentFileName } from '#client/core/files/attachments.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { detectTextDirection } from '#client/ui/text/textDirection.ts'
import { displayMessageBody } from '#common/chat/displayMessageBody.ts'
import type { Conversation } from '#common/chat/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

type Message = RecordOf<'ChatMessage'>

export interface KeptMessagesProps {
  channel: Conversation
  people: ReturnType<typeof usePeople>
  /** Leads to a message. */
  open: (message: Message) => void
}

interface Sort extends KeptMessagesProps {
  label: string
  icon: ReactNode
  /** Which messages of the conversation these are. */
  query: { is_pinned: true } | { assigned_status: 'open' } | { message_type: 'POST'; deleted_at: null }
  sort: '-pinned_at' | '-created_date'
  /** Which of them nobody has to see to any more. The last of these stand below the others. */
  doneQuery?: { assigned_status: 'resolved' }
  /** The part of its text that counts, if not all of it does. */
  excerptOf?: (message: Message) => string | null | undefined
  /** When it was put here, if not when it was written. */
  momentOf?: (message: Message) => string | null | undefined
  /** What there is to say of one beside its text. */
  note: (message: Message) => ReactNode
  /** What can be done with it from here. */
  tool?: (message: Message) => ReactNode
}

const FEW = 20
const MANY = 100

/** Messages of a conversation that people want to have at hand. Without any, nothing. */
export function KeptMessages({ channel, people, open, label, icon, query, sort, note, tool, doneQuery, ...of }: Sort) {
  const t = useText()
  const { mayChange } = useMayWrite(channel)
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const [isOpen, setIsOpen] = useState(false)
  const options = { workspaceId: channel.workspace_id ?? undefined }
  const wanted = (which: object, limit: number) =>
    ({ query: { channel_id: channel.id, ...which }, sort, limit, projection: 'shown' }) as const
  const { records: messages, hasMore, isLoading, loadMore } = useRecords('ChatMessage', wanted(query, MANY), options)
  const { records: done } = useRecords('ChatMessage', isOpen && doneQuery ? wanted(doneQuery, FEW) : null, options)
  // Whoever has just seen to the last one can still take that back.
  if (!messages.length && !(isOpen && doneQuery)) return null

  function draw(message: Message) {
    const { id, sender_id, post_title, created_date, attachments = [], workspace_id } = message
    const { name, avatar_url } = people(sender_id)
    const body =
      of.excerptOf?.(message) ||
      displayMessageBody(message) ||
      attachments.map(file => attachmentFileName(file)).join(', ')
    const moment = of.momentOf?.(message) ?? created_date
    return (
      <li key={id} className="kept-message">
        <button
          type="button"
          onClick={() => {
            setIsOpen(false)
            open(message)
          }}
        >
          <span className="kept-message-head">
            <Face name={name} src={avatar_url} size={20} />
            <bdi>{name}</bdi>
            <time dateTime={moment}>{formatDate(moment, { dateStyle: 'medium' })}</time>
          </span>
          {post_title && (
            <b>
              <bdi dir={detectTextDirection(post_title)}>{post_title}</bdi>
            </b>
          )}
          <bdi className="line-clamp-3" dir={detectTextDirection(body)}>
            <MessageText body={body} workspaceId={workspace_id} interactive={false} isFormatted />
          </bdi>
          <small>{note(message)}</small>
        </button>
        {mayChange && tool?.(message)}
      </li>
    )
  }
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger>
        <Button variant="ghost" size="sm" aria-label={label} title={label}>
          {icon}
          {messages.length > 0 && formatNumber(messages.length, language)}
          {hasMore && '+'}
        </Button>
      </PopoverTrigger>
      <PopoverContent align="end" aria-label={label} className="kept-messages">
        <ul>{messages.map(draw)}</ul>
        {hasMore && (
          <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
            {t('Show older ones')}
          </Button>
        )}
        <ul>{done.map(draw)}</ul>
      </PopoverContent>
    </Popover>
  )
}
