import './PinnedMessages.css'
import { useState } from 'react'
import { useText } from '#client/chat/copy.ts'
import { displayMessageBody } from '#client/chat/shared/message/forwardedMessage.ts'
import { MessageText } from '#client/chat/shared/message/MessageText.tsx'
import { usePinning } from '#client/chat/shared/message/useMessageActions.tsx'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { attachmentFileName } from '#client/core/files/attachments.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaPin } from '#client/ui/icons/RiridaPin.ts'
import { RiridaPinOff } from '#client/ui/icons/RiridaPinOff.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { detectTextDirection } from '#client/ui/text/textDirection.ts'
import type { Conversation } from '#common/chat/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

interface PinnedMessagesProps {
  channel: Conversation
  people: ReturnType<typeof usePeople>
  /** Leads to a message. */
  open: (message: RecordOf<'ChatMessage'>) => void
}

/** What people want to have at hand of a conversation. Without any, nothing. */
export function PinnedMessages({ channel, people, open }: PinnedMessagesProps) {
  const t = useText()
  const { language } = useLanguage()
  const [isOpen, setIsOpen] = useState(false)
  const { records: pinned } = useRecords(
    'ChatMessage',
    { query: { channel_id: channel.id, is_pinned: true }, sort: '-pinned_at', limit: 100, projection: 'shown' },
    { workspaceId: channel.workspace_id ?? undefined },
  )
  if (!pinned.length) return null
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger>
        <Button variant="ghost" size="sm" aria-label={t('Pinned messages')} title={t('Pinned messages')}>
          <RiridaPin size={16} />
          {formatNumber(pinned.length, language)}
        </Button>
      </PopoverTrigger>
      <PopoverContent align="end" aria-label={t('Pinned messages')} className="pinned-messages">
        <ul>
          {pinned.map(message => (
            <PinnedMessageCard
              key={message.id}
              message={message}
              people={people}
              open={() => {
                setIsOpen(false)
                open(message)
              }}
            />
          ))}
        </ul>
      </PopoverContent>
    </Popover>
  )
}

interface PinnedMessageCardProps extends Pick<PinnedMessagesProps, 'people'> {
  message: RecordOf<'ChatMessage'>
  open: () => void
}

function PinnedMessageCard({ message, people, open }: PinnedMessageCardProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { unpin } = usePinning()
  const { id, sender_id, post_title, pinned_by, pinned_at, created_date, attachments = [], workspace_id } = message
  const { name, avatar_url } = people(sender_id)
  const body = displayMessageBody(message) || attachments.map(file => attachmentFileName(file)).join(', ')
  return (
    <li className="pinned-message">
      <button type="button" onClick={open}>
        <span className="pinned-message-head">
          <Face name={name} src={avatar_url} size={20} />
          <bdi>{name}</bdi>
          <time dateTime={pinned_at ?? created_date}>
            {formatDate(pinned_at ?? created_date, { dateStyle: 'medium' })}
          </time>
        </span>
        {post_title && <b dir={detectTextDirection(post_title)}>{post_title}</b>}
        <span className="line-clamp-3" dir={detectTextDirection(body)}>
          <MessageText body={body} workspaceId={workspace_id} interactive={false} isFormatted />
        </span>
        <small>{t('Pinned by {0}', people(pinned_by ?? '').name || (pinned_by ?? ''))}</small>
      </button>
      <RiridaIconButton label={t('Unpin')} onClick={() => void unpin(id)}>
        <RiridaPinOff size={16} />
      </RiridaIconButton>
    </li>
  )
}
