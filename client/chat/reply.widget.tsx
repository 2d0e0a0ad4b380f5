import { useText } from '#client/chat/copy.ts'
import { ConversationRows } from '#client/chat/sidebar/ConversationRows.tsx'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'

/** The conversations in which somebody waits for an answer: they have written to this person alone, or named them. */
export default function ReplyWidget({ rows }: WidgetProps) {
  const t = useText()
  return (
    <ConversationRows
      limit={rows}
      isShown={({ type, mention_count, unread_count }) => mention_count > 0 || (type === 'DM' && unread_count > 0)}
      empty={t('Nobody waits for your answer')}
    />
  )
}
