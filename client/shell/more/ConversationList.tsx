/*
 * Takes the conversations that the shared hook holds, keeps the channels of the open workspace and
 * draws each as a link to its chat. ListStatus decides what appears instead of rows: loading, an
 * error or the empty text.
 */
import { ConversationIcon } from '#client/chat/shared/ConversationIcon.tsx'
import { useConversationName } from '#client/chat/shared/conversationName.ts'
import { conversationList, useConversations } from '#client/chat/shared/conversations.ts'
import { chatUrl } from '#client/chat/shared/openConversation.ts'
import { useBadgeTone } from '#client/chat/shared/useBadgeTone.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/shell/more/copy.ts'
import { ListStatus } from '#client/shell/more/ListStatus.tsx'
import { MoreRow } from '#client/shell/more/MoreRow.tsx'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { ShellCountBadge } from '#client/ui/frame/ShellCountBadge.tsx'
import { isSubjectChannel as isSection } from '#client/ui/icons/entities/channelAppearance.ts'
import { channelAttentionCount } from '#common/chat/badges.ts'
import { lastWordsOf } from '#common/chat/lastWordsOf.ts'
import { workspacesOf } from '#common/chat/workspacesOf.ts'

/** All channels of the open workspace. */
export function ConversationList() {
  const t = useText()
  const { language } = useLanguage()
  const nameOf = useConversationName()
  const toneOf = useBadgeTone()
  // The optional chain lets the list render with no workspace open.
  const workspaceId = useShellContext()?.workspace?.id ?? ''
  const { conversations, isLoading, error } = useConversations()
  // Direct messages and section headings are left out. A channel that belongs to several
  // workspaces is listed in each of them.
  const channels = conversations.filter(
    channel => channel.type !== 'DM' && workspacesOf(channel).includes(workspaceId) && !isSection(channel),
  )
  // The error is passed on only while no conversation is held. If some are held but none is a
  // channel here, the empty text stands instead.
  return (
    <ListStatus
      isLoading={isLoading}
      error={conversations.length ? null : error}
      reload={() => conversationList.reload()}
      empty={t('There is no channel yet')}
    >
      {channels.map(channel => {
        // One count drives both the unread look and the badge, so the two agree: 0 leaves the row
        // plain.
        const count = channelAttentionCount(channel)
        return (
          <MoreRow
            key={channel.id}
            to={chatUrl({ channel: channel.id })}
            icon={<ConversationIcon channel={channel} size={28} />}
            title={nameOf(channel)}
            detail={lastWordsOf(channel, language) ?? undefined}
            isUnread={count > 0}
            end={<ShellCountBadge value={count} tone={toneOf(channel)} />}
          />
        )
      })}
    </ListStatus>
  )
}
