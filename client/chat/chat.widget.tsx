import { useText } from '#client/chat/copy.ts'
import { ConversationRows } from '#client/chat/sidebar/ConversationRows.tsx'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'
import { channelAttentionCount } from '#common/chat/badges.ts'

/** The conversations in which something is new. */
export default function ChatWidget({ rows }: WidgetProps) {
  const t = useText()
  return (
    <ConversationRows
      limit={rows}
      isShown={channel => channelAttentionCount(channel) > 0}
      empty={t('No new messages')}
    />
  )
}
