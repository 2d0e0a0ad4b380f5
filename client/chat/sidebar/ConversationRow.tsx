import '#client/chat/sidebar/ConversationRow.css'
import { memo, type ReactNode, Suspense } from 'react'
import { Link, useLocation, useSearchParams } from 'react-router'
import { conversationScope } from '#client/chat/conversationScope.ts'
import { useText } from '#client/chat/copy.ts'
import { useConversationMembers } from '#client/chat/details/useConversationMembers.ts'
import { ConversationIcon } from '#client/chat/shared/ConversationIcon.tsx'
import { useConversationName } from '#client/chat/shared/conversationName.ts'
import { chatUrl } from '#client/chat/shared/openConversation.ts'
import { UnreadRepliesChip } from '#client/chat/shared/UnreadRepliesChip.tsx'
import { useBadgeTone } from '#client/chat/shared/useBadgeTone.ts'
import { useLastMessage } from '#client/chat/shared/useLastMessage.ts'
import { useUnreadReplies } from '#client/chat/shared/useUnreadReplies.ts'
import { ConversationMenu } from '#client/chat/sidebar/LateConversationMenu.ts'
import { ConversationSwipe } from '#client/chat/sidebar/LateConversationSwipe.ts'
import { readDraft } from '#client/core/device/drafts.ts'
import { useFavorites } from '#client/core/device/useFavorites.ts'
import { useFocusSession } from '#client/focus/shared/useFocusSession.ts'
import { ShellCountBadge } from '#client/ui/frame/ShellCountBadge.tsx'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaBellOff } from '#client/ui/icons/RiridaBellOff.ts'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaChecks } from '#client/ui/icons/RiridaChecks.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaPhone } from '#client/ui/icons/RiridaPhone.ts'
import { RiridaPin } from '#client/ui/icons/RiridaPin.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { PlaceRow } from '#client/ui/sidebar/PlaceRow.tsx'
import { SidebarRowLabel } from '#client/ui/sidebar/SidebarRow.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { channelAttentionCount, notificationModeOf } from '#common/chat/badges.ts'
import type { Conversation } from '#common/chat/functions.ts'
import { preview } from '#common/core/text/plainText.ts'
import { toMentionPlainText } from '#common/people/mentions.ts'

interface ConversationRowProps {
  channel: Conversation
  presence?: string
  /** How deep it lies. */
  level?: number
  /** Tells it from another one of the same name in the list. */
  beside?: string
}

/** One conversation in the sidebar: who or what it is, and what is new in it. */
export const ConversationRow = memo(function ConversationRow({
  channel,
  presence,
  level,
  beside,
}: ConversationRowProps) {
  const t = useText()
  const name = useConversationName()(channel)
  const isCurrent = useIsOpen(channel.id)
  const { isFavorite } = useFavorites('conversations')
  const replies = useUnreadReplies().get(channel.id) ?? 0
  const isPhone = usePhoneLayout()
  const isQuiet = !!useFocusSession()
  const draft = isCurrent ? '' : readDraft(conversationScope(channel.id))
  const { type, channel_kind, is_private, pinned_at, marked_unread, ringing_call_count } = channel
  const count = channelAttentionCount(channel)
  const title = (
    <>
      <SidebarRowLabel>{name}</SidebarRowLabel>
      {beside && <Beside text={beside} />}
      {ringing_call_count > 0 && !isQuiet && <Mark icon={RiridaPhone} label={t('A call rings here')} />}
      {channel_kind === 'GENERAL' && <Pill title={t('Default General channel')}>{'G'}</Pill>}
      {channel_kind === 'ROOM' && <Pill title={t('Room')}>{'R'}</Pill>}
      {channel_kind === 'ANNOUNCEMENTS' && <Pill title={t('Announcements')}>{'A'}</Pill>}
      {type === 'TEAM' && !channel.interaction && <Pill title={t('Team channel')}>{'T'}</Pill>}
      {isFavorite(channel.id) && <RiridaStar size={13} title={t('Favorite')} className="fill-current" />}
      {pinned_at && <Mark icon={RiridaPin} label={t('Pinned')} />}
      {notificationModeOf(channel) === 'none' && <Mark icon={RiridaBellOff} label={t('Muted')} />}
      {type === 'GROUP' && channel_kind !== 'ROOM' && is_private && (
        <Mark icon={RiridaLock} label={t('Private channel')} />
      )}
      {!isPhone && draft && <Mark icon={RiridaPencil} label={t('Draft')} />}
      <UnreadRepliesChip count={replies} />
    </>
  )
  const label =
    type === 'DM'
      ? count === 1
        ? t('1 notification for {0}', name)
        : t('{0} notifications for {1}', count, name)
      : count === 1
        ? t('1 unread notification in {0}', name)
        : t('{0} unread notifications in {1}', count, name)
  const news = <NewsBadge channels={[channel]} label={label} />
  const row = (
    <PlaceRow
      className="chat-row"
      name={name}
      level={level}
      isUnread={count > 0 || marked_unread}
      menu={<ConversationMenu channel={channel} />}
    >
      <Link to={chatUrl({ channel: channel.id })} aria-current={isCurrent ? 'page' : undefined}>
        {isPhone ? (
          <>
            <ConversationIcon channel={channel} size={40} presence={presence} />
            <LastMessage channel={channel} presence={presence} draft={draft} title={title} news={news} />
          </>
        ) : (
          <>
            <ConversationIcon channel={channel} size={type === 'DM' ? 20 : 16} presence={presence} isQuiet />
            {title}
            {news}
          </>
        )}
      </Link>
    </PlaceRow>
  )
  if (!isPhone) return row
  return (
    <Suspense fallback={row}>
      <ConversationSwipe channel={channel}>{row}</ConversationSwipe>
    </Suspense>
  )
})

interface LastMessageProps extends Pick<ConversationRowProps, 'channel' | 'presence'> {
  /** What the person has begun to write there. */
  draft: string
  title: ReactNode
  news: ReactNode
}

/** On a phone nothing stands beside the list, so it says itself what was written last. */
function LastMessage({ channel, presence, draft, title, news }: LastMessageProps) {
  const t = useText()
  const { words, author, moment, isSeen } = useLastMessage(channel)
  return (
    <span className="chat-row-words">
      <span>
        {title}
        {!draft && isSeen !== undefined && (
          <span className="chat-row-seen" data-seen={isSeen}>
            {isSeen ? <RiridaChecks size={14} title={t('Seen')} /> : <RiridaCheck size={14} title={t('Delivered')} />}
          </span>
        )}
        <time>{moment}</time>
      </span>
      <span className="chat-row-said">
        {!draft && words && author && <span>{`${author}:`}</span>}
        <bdi data-draft={!!draft || undefined}>
          {draft
            ? t('Draft: {0}', preview(toMentionPlainText(draft), 100))
            : words || <Standing channel={channel} presence={presence} />}
        </bdi>
        {news}
      </span>
    </span>
  )
}

/** Where nothing was written yet: who would read it. */
function Standing({ channel, presence }: Pick<ConversationRowProps, 'channel' | 'presence'>) {
  const t = useText()
  const { length: count } = useConversationMembers(channel).members
  if (channel.saved_messages) return t('This is for you alone. Keep here what you want to find again.')
  if (channel.type === 'DM') return presence && (presence === 'online' ? t('Online') : t('Offline'))
  return count > 0 && (count === 1 ? t('One member') : t('{0} members', count))
}

function useIsOpen(id: string) {
  const isChat = useLocation().pathname === '/Chat'
  const [query] = useSearchParams()
  return isChat && query.get('channel') === id
}

/** What tells it from another one of the same name. */
export const Beside = ({ text }: { text: string }) => (
  <small className="min-w-0 truncate text-muted">
    <bdi className="block truncate">{text}</bdi>
  </small>
)

const Mark = ({ icon: Icon, label }: { icon: RiridaIcon; label: string }) => <Icon size={13} title={label} />

const Pill = ({ title, children }: { title: string; children: ReactNode }) => (
  <abbr title={title} className="flex-none type-caption text-muted no-underline">
    {children}
  </abbr>
)

/** How much is new in some conversations together. A dot says only that there is something. */
export function NewsBadge({ channels, label }: { channels: readonly Conversation[]; label: string }) {
  const t = useText()
  const count = channels.reduce((sum, channel) => sum + channelAttentionCount(channel), 0)
  const toneOf = useBadgeTone()
  const isLoud = channels.some(channel => toneOf(channel) === 'danger')
  if (count) return <ShellCountBadge value={count} tone={isLoud ? 'danger' : 'neutral'} ariaLabel={label} />
  return (
    channels.some(({ marked_unread }) => marked_unread) && (
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a dot is drawn, not loaded
      <span role="img" aria-label={t('Marked as unread')} className="size-sm flex-none rounded-full bg-primary" />
    )
  )
}
