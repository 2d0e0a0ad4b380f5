import './InboxRow.css'
import type { MouseEvent } from 'react'
import { Link } from 'react-router'
import { useToday } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useMomentLabel } from '#client/core/text/useDayLabel.ts'
import { useText } from '#client/inbox/shared/copy.ts'
import { changeInboxItemStatus } from '#client/inbox/shared/data.ts'
import { useOpenInboxNotification } from '#client/inbox/shared/useOpenInboxNotification.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaNotifications } from '#client/ui/icons/RiridaNotifications.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { detectTextDirection } from '#client/ui/text/textDirection.ts'
import type { RecordOf } from '#common/core/records.ts'
import { type InboxAction, inboxItemLane, isInboxItemUnread } from '#common/inbox/status.ts'

interface InboxRowProps {
  item: RecordOf<'InboxItem'>
  /** Hears that the person has gone where it leads. */
  onOpen?: () => void
}

const isPlain = ({ button, metaKey, ctrlKey, shiftKey, altKey }: MouseEvent) =>
  button === 0 && !metaKey && !ctrlKey && !shiftKey && !altKey

/** One notification: who has done what, and the way there. */
export function InboxRow({ item, onOpen }: InboxRowProps) {
  const t = useText()
  const { formatDate } = useDates()
  const momentLabel = useMomentLabel()
  const today = useToday()
  const open = useOpenInboxNotification()
  const { title, message, url, told_at, update_count = 1, actor_email, source_workspace_id } = item
  const { members } = useMemberDirectory(source_workspace_id ?? undefined)
  const content = (
    <>
      {actor_email ? (
        <PersonAvatar
          profile={members.find(({ email }) => email === actor_email) ?? { email: actor_email }}
          size={28}
        />
      ) : (
        <RiridaNotifications size={20} className="mx-xs" />
      )}
      <span dir={detectTextDirection(title)} className="inbox-row-title">
        {title}
      </span>
      <span className="inbox-row-time">
        <time dateTime={told_at} title={formatDate(told_at, { dateStyle: 'medium', timeStyle: 'short' })}>
          {momentLabel(told_at, today)}
        </time>
        {isInboxItemUnread(item) && <span className="sr-only">, {t('Unread')}</span>}
      </span>
      {message && (
        <span dir={detectTextDirection(message)} className="inbox-row-text">
          {message}
        </span>
      )}
      {message && update_count > 1 && <span className="inbox-row-count">{t('{0} updates', update_count)}</span>}
    </>
  )
  const follow = (event: MouseEvent) => {
    if (!isPlain(event)) return // the browser opens another tab
    event.preventDefault()
    onOpen?.()
    void open(item)
  }
  return (
    <li className="inbox-row" data-unread={isInboxItemUnread(item) || undefined}>
      {url ? (
        <Link to={url} className="inbox-row-main" onClick={follow}>
          {content}
        </Link>
      ) : (
        <button type="button" className="inbox-row-main" onClick={follow}>
          {content}
        </button>
      )}
      <InboxItemMenu item={item} />
    </li>
  )
}

/** At nine in the morning, when the day begins. */
function tomorrow() {
  const morning = new Date()
  morning.setDate(morning.getDate() + 1)
  morning.setHours(9, 0, 0, 0)
  return morning.toISOString()
}

function InboxItemMenu({ item }: { item: RecordOf<'InboxItem'> }) {
  const t = useText()
  const act = (action: InboxAction, snoozed_until?: string) => () =>
    void attempt(() => changeInboxItemStatus([item.id], action, { snoozed_until }), {
      failed: t('Could not change the notification'),
    })
  const isInInbox = inboxItemLane(item) === 'inbox'
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('More for {0}', item.title)}>
          <RiridaMore size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {isInInbox ? (
          <>
            {isInboxItemUnread(item) ? (
              <DropdownMenuItem onSelect={act('mark_read')}>{t('Mark as read')}</DropdownMenuItem>
            ) : (
              <DropdownMenuItem onSelect={act('mark_unread')}>{t('Mark as unread')}</DropdownMenuItem>
            )}
            <DropdownMenuItem onSelect={act('snooze', tomorrow())}>{t('Remind me tomorrow')}</DropdownMenuItem>
            <DropdownMenuItem onSelect={act('clear')}>{t('Clear')}</DropdownMenuItem>
          </>
        ) : (
          <DropdownMenuItem onSelect={act('restore')}>{t('Back to the inbox')}</DropdownMenuItem>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
