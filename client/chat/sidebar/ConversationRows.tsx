import { ConversationIcon } from '#client/chat/shared/ConversationIcon.tsx'
import { useConversationName } from '#client/chat/shared/conversationName.ts'
import { conversationList, useConversations } from '#client/chat/shared/conversations.ts'
import { chatUrl } from '#client/chat/shared/openConversation.ts'
import { useBadgeTone } from '#client/chat/shared/useBadgeTone.ts'
import { ShellCountBadge } from '#client/ui/frame/ShellCountBadge.tsx'
import { WidgetContent } from '#client/ui/widgets/WidgetContent.tsx'
import { WidgetCount } from '#client/ui/widgets/WidgetCount.tsx'
import { WidgetRow } from '#client/ui/widgets/WidgetRow.tsx'
import { channelAttentionCount } from '#common/chat/badges.ts'
import type { Conversation } from '#common/chat/functions.ts'

interface ConversationRowsProps {
  limit: number
  isShown: (channel: Conversation) => boolean
  /** What it says when there are none. */
  empty: string
}

/** Some conversations in a widget, with how much is new in each. */
export function ConversationRows({ limit, isShown, empty }: ConversationRowsProps) {
  const nameOf = useConversationName()
  const toneOf = useBadgeTone()
  const { conversations, isLoading, error } = useConversations()
  const shown = conversations.filter(channel => !channel.archived_at && isShown(channel))
  return (
    <WidgetContent
      from={{ isLoading, error: conversations.length ? null : error, reload: conversationList.reload }}
      isFilled={shown.length > 0}
      empty={empty}
    >
      <WidgetCount value={shown.length} />
      {shown.slice(0, limit).map(channel => (
        <WidgetRow
          key={channel.id}
          to={chatUrl({ channel: channel.id })}
          mark={<ConversationIcon channel={channel} size={22} isQuiet />}
          title={nameOf(channel)}
          detail={<ShellCountBadge value={channelAttentionCount(channel)} tone={toneOf(channel)} />}
          isUnread
        />
      ))}
    </WidgetContent>
  )
}
