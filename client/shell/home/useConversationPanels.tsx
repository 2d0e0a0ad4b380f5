import { useMemo } from 'react'
import { showChatDialog } from '#client/chat/shared/chatDialogs.ts'
import { useConversationName } from '#client/chat/shared/conversationName.ts'
import { conversationList, useConversations } from '#client/chat/shared/conversations.ts'
import { chatUrl } from '#client/chat/shared/openConversation.ts'
import { UnreadRepliesChip } from '#client/chat/shared/UnreadRepliesChip.tsx'
import { useBadgeTone } from '#client/chat/shared/useBadgeTone.ts'
import { useLastMessage } from '#client/chat/shared/useLastMessage.ts'
import { useUnreadReplies } from '#client/chat/shared/useUnreadReplies.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText } from '#client/shell/home/copy.ts'
import type { HomePanel } from '#client/shell/home/HomePanels.tsx'
import { HomeConversationIcon, HomeRow } from '#client/shell/home/HomeRow.tsx'
import { ShellCountBadge } from '#client/ui/frame/ShellCountBadge.tsx'
import { isSubjectChannel as isSection } from '#client/ui/icons/entities/channelAppearance.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { presenceMark } from '#client/ui/people/presence.ts'
import { useUserPresence } from '#client/ui/people/useUserPresence.ts'
import { channelAttentionCount } from '#common/chat/badges.ts'
import type { Conversation } from '#common/chat/functions.ts'
import { workspacesOf } from '#common/chat/workspacesOf.ts'

/** More are in the sidebar. */
const SHOWN = 5

const lastHeard = ({ last_message_at, created_date }: Conversation) => last_message_at ?? created_date

/** The conversations in which something was written last: channels of this workspace, and people. */
export function useConversationPanels(workspaceId: string, email: string): Record<'channels' | 'direct', HomePanel> {
  const t = useText()
  const { conversations, isLoading, error } = useConversations()
  const { isGuest, isIntern } = useWorkspaceAccess()
  const [channels, direct] = useMemo(() => {
    const listed = conversations
      .filter(channel => !channel.archived_at && !channel.unfollowed_at && !isSection(channel))
      .toSorted((one, other) => lastHeard(other).localeCompare(lastHeard(one)))
    return [
      listed.filter(channel => channel.type !== 'DM' && workspacesOf(channel).includes(workspaceId)),
      listed.filter(channel => channel.type === 'DM'),
    ]
  }, [conversations, workspaceId])

  const others = direct.slice(0, SHOWN).flatMap(({ otherParticipant }) => otherParticipant?.email ?? [])
  const { presence } = useUserPresence({ emails: others, currentUserEmail: email })
  const rows = (shown: Conversation[], nothing: string) =>
    shown.length ? (
      shown
        .slice(0, SHOWN)
        .map(channel => (
          <ConversationRow
            key={channel.id}
            channel={channel}
            presence={presenceMark(presence[channel.otherParticipant?.email.toLowerCase() ?? ''])}
          />
        ))
    ) : (
      <p className="home-hint">{nothing}</p>
    )

  const isWaiting = isLoading && !conversations.length
  const retry = !!error && !conversations.length && conversationList.reload
  return {
    channels: {
      title: t('Channels'),
      count: channels.length,
      isLoading: isWaiting,
      retry,
      body: rows(channels, t('There are no channels yet.')),
      add: !isGuest && !isIntern && (
        <RiridaIconButton label={t('Create channel')} onClick={() => showChatDialog({ asks: 'new channel' })}>
          <RiridaPlus size={16} />
        </RiridaIconButton>
      ),
    },
    direct: {
      title: t('Direct messages'),
      count: direct.length,
      isLoading: isWaiting,
      retry,
      body: rows(direct, t('You have not written to anybody yet.')),
      add: (
        <RiridaIconButton label={t('Start new direct message')} onClick={() => showChatDialog({ asks: 'new message' })}>
          <RiridaPlus size={16} />
        </RiridaIconButton>
      ),
    },
  }
}

interface ConversationRowProps {
  channel: Conversation
  presence: string
}

function ConversationRow({ channel, presence }: ConversationRowProps) {
  const title = useConversationName()(channel)
  const toneOf = useBadgeTone()
  const { words, author, moment } = useLastMessage(channel)
  const count = channelAttentionCount(channel)
  const replies = useUnreadReplies().get(channel.id) ?? 0
  return (
    <HomeRow
      to={chatUrl({ channel: channel.id })}
      icon={<HomeConversationIcon channel={channel} presence={presence} />}
      title={title}
      detail={words ?? undefined}
      author={author}
      moment={moment}
      isUnread={count > 0 || channel.marked_unread}
      badge={
        <>
          <UnreadRepliesChip count={replies} />
          <ShellCountBadge value={count} tone={toneOf(channel)} />
        </>
      }
    />
  )
}
