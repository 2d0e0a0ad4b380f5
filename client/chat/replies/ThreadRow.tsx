import { Link } from 'react-router'
import { messagePreview } from '#client/chat/message/messageCopyText.ts'
import { useText } from '#client/chat/replies/copy.ts'
import { useConversationName } from '#client/chat/shared/conversationName.ts'
import { usePeople } from '#client/chat/shared/usePeople.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useMomentLabel } from '#client/core/text/useDayLabel.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { RiridaMailOpen } from '#client/ui/icons/RiridaMailOpen.ts'
import { Count } from '#client/ui/kit/Count.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { countReplies } from '#common/chat/countUnread.ts'
import type { Conversation, ReplyThread } from '#common/chat/functions.ts'

interface ThreadRowProps {
  thread: ReplyThread
  channel: Conversation
  isOpen: boolean
  mark: (thread: ReplyThread, isRead: boolean) => void
}

/** A message with what was answered last. */
export function ThreadRow({ thread, channel, isOpen, mark }: ThreadRowProps) {
  const t = useText()
  const momentLabel = useMomentLabel()
  const email = useAuth().user?.email
  const people = usePeople(channel)
  const place = useConversationName()(channel)
  const { root, replies, is_unread, unread_count, first_unread_reply_id } = thread
  const last = replies.at(-1)!
  const author = people(root.sender_id)
  const count = countReplies(root)
  const { length: participants } = root.thread_emails ?? []
  const address = { thread: root.id, message: first_unread_reply_id ?? undefined }
  return (
    <li className="thread-row" data-unread={is_unread || undefined}>
      <Link to={createPageUrl('Replies', address)} aria-current={isOpen || undefined}>
        <Face name={author.name} src={author.avatar_url} size={28} />
        <span className="thread-row-words">
          <span className="thread-row-head">
            <bdi>{author.name}</bdi>
            <time dateTime={last.created_date}>{momentLabel(last.created_date)}</time>
          </span>
          <bdi className="thread-row-root">{messagePreview(root)}</bdi>
          <span className="thread-row-last">
            <bdi>{last.sender_id === email ? t('You') : people(last.sender_id).name}</bdi>:{' '}
            <bdi>{messagePreview(last)}</bdi>
          </span>
          <small>
            {channel.type === 'DM' ? place : t('In {0}', place)} ·{' '}
            {count === 1 ? t('1 reply') : t('{0} replies', count)}
            {channel.type !== 'DM' &&
              ` · ${participants === 1 ? t('1 participant') : t('{0} participants', participants)}`}
          </small>
        </span>
        <Count value={unread_count} tone="unread" />
      </Link>
      <RiridaIconButton label={is_unread ? t('Mark read') : t('Mark unread')} onClick={() => mark(thread, is_unread)}>
        {is_unread ? <RiridaMailOpen size={16} /> : <RiridaMail size={16} />}
      </RiridaIconButton>
    </li>
  )
}
