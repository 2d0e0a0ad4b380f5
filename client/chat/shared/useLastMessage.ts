import { useText } from '#client/chat/copy.ts'
import { messageRequestOf } from '#client/chat/messageRequest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useMomentLabel } from '#client/core/text/useDayLabel.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { countUnread } from '#common/chat/countUnread.ts'
import type { Conversation } from '#common/chat/functions.ts'

/** What was written last in a conversation, who has written it, and when. */
export function useLastMessage(channel: Conversation) {
  const t = useText()
  const today = useToday()
  const momentLabel = useMomentLabel()
  const { user } = useAuth()
  const personOf = usePersonOf()
  const { last_message_sender: sender, last_message_at, last_call, last_attachment_count: files = 0 } = channel
  const called = last_call && (last_call.is_video ? t('Video call') : t('Voice call'))
  const sent = files > 0 && (files === 1 ? t('1 file') : t('{0} files', files))
  const { isBlocked, isIncoming } = messageRequestOf(channel, user?.id)
  if (isBlocked || isIncoming) {
    const words = isBlocked ? t('Messaging is blocked') : t('Message request')
    return { words, author: '', moment: momentLabel(last_message_at, today), isSeen: undefined }
  }
  const { type, saved_messages, last_message_number: last, deleted_numbers: deleted, last_seen_number = 0 } = channel
  const isOwn = !!sender && sender === user?.email
  return {
    words: channel.last_message_preview || called || sent || channel.topic,
    /** Whether the other person has seen what this one has written last. */
    isSeen: type === 'DM' && !saved_messages && isOwn ? !countUnread({ last, deleted }, last_seen_number) : undefined,
    author:
      sender === user?.email
        ? t('You')
        : channel.type === 'DM'
          ? ''
          : sender
            ? personOf(sender).name.split(' ')[0]
            : '',
    moment: momentLabel(last_message_at, today),
  }
}
