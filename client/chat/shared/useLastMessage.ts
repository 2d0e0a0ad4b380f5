import { useText } from '#client/chat/copy.ts'
import { messageRequestOf } from '#client/chat/messageRequest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useMomentLabel } from '#client/core/text/useDayLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { countUnread } from '#common/chat/countUnread.ts'
import type { Conversation } from '#common/chat/functions.ts'
import { lastWordsOf } from '#common/chat/lastWordsOf.ts'
import type { CallEvent } from '#common/chat/records.ts'

interface Said {
  text?: string | null
  call?: CallEvent | null
  files?: number
}

/** What lists say of a message: its words, else the call or the files that it is. Of a request that nobody has accepted they say only that. */
export function useMessageWords() {
  const t = useText()
  const { user } = useAuth()
  return (channel: Conversation | undefined, { text, call, files = 0 }: Said) => {
    const { isBlocked, isIncoming } = channel ? messageRequestOf(channel, user?.id) : {}
    if (isBlocked) return { isClosed: true, words: t('Messaging is blocked') }
    if (isIncoming) return { isClosed: true, words: t('Message request') }
    const called = call && (call.is_video ? t('Video call') : t('Voice call'))
    const sent = files > 0 && (files === 1 ? t('1 file') : t('{0} files', files))
    return { isClosed: false, words: text || called || sent || undefined }
  }
}

/** What was written last in a conversation, who has written it, and when. */
export function useLastMessage(channel: Conversation) {
  const t = useText()
  const momentLabel = useMomentLabel()
  const { user } = useAuth()
  const personOf = usePersonOf()
  const { language } = useLanguage()
  const { last_message_sender: sender, last_message_at, last_call: call } = channel
  const text = lastWordsOf(channel, language)
  const { isClosed, words } = useMessageWords()(channel, { text, call, files: channel.last_attachment_count })
  if (isClosed) return { words, author: '', moment: momentLabel(last_message_at), isSeen: undefined }
  const { type, saved_messages, last_message_number: last, deleted_numbers: deleted, last_seen_number = 0 } = channel
  const isOwn = !!sender && sender === user?.email
  return {
    words: words || channel.topic,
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
    moment: momentLabel(last_message_at),
  }
}
