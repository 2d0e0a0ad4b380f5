import type { ReactNode } from 'react'
import { useMomentLabel } from '#client/core/text/useDayLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/interactions/threads/copy.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import type { Conversation } from '#common/chat/functions.ts'
import { lastWordsOf } from '#common/chat/lastWordsOf.ts'
import { preview } from '#common/core/text/plainText.ts'
import { toMentionPlainText } from '#common/people/mentions.ts'

interface ThreadRowProps {
  name: string
  note?: string
  picture: ReactNode
  /** Nothing if nobody has written yet. */
  channel?: Conversation
  onOpen: () => void
}

/** A conversation, with what was said last. */
export function ThreadRow({ name, note, picture, channel, onOpen }: ThreadRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const momentLabel = useMomentLabel()
  const last = preview(toMentionPlainText(lastWordsOf(channel ?? {}, language) ?? ''))
  const unread = channel?.unread_count ?? 0
  return (
    <li>
      <button
        type="button"
        className="flex min-h-row w-full items-center gap-sm rounded-md p-sm text-start hover:bg-hover"
        onClick={onOpen}
      >
        {picture}
        <span className="grid min-w-0 flex-1">
          <bdi className="truncate">{name}</bdi>
          <bdi className="truncate type-caption text-muted">{last || note || t('No messages yet')}</bdi>
        </span>
        {channel?.last_message_at && (
          <span className="type-caption text-muted">{momentLabel(channel.last_message_at)}</span>
        )}
        {unread > 0 && <Badge aria-label={t('{0} unread', unread)}>{unread}</Badge>}
      </button>
    </li>
  )
}
