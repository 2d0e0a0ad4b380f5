import './ChatReplyReference.css'
import { useText } from '#client/chat/shared/message/copy.ts'
import { attachmentFileName, normalizeAttachment } from '#client/core/files/attachments.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { apiFilePreviewUrl } from '#client/files/shared/storedFiles.ts'
import { RiridaForward } from '#client/ui/icons/RiridaForward.ts'
import { RiridaReply } from '#client/ui/icons/RiridaReply.ts'
import { detectTextDirection } from '#client/ui/text/textDirection.ts'
import { stripChatFormatting } from '#common/chat/chatFormatting.ts'
import { displayMessageBody } from '#common/chat/displayMessageBody.ts'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { directionOf } from '#common/core/text/language.ts'
import { fileKindOf, isVoiceNoteAttachment } from '#common/files/fileKinds.ts'
import { toMentionPlainText } from '#common/people/mentions.ts'

const MOST_SHOWN = 180

interface ChatReplyReferenceProps {
  /** Whether it is answered, or was passed on, or what was passed on answers it. */
  kind?: 'reply' | 'shared-message' | 'shared-reply'
  /** The message that is meant, unless it is deleted. */
  entry?: RecordOf<'ChatMessage'>
  /** Nobody knows yet whether there is one. */
  isLoading?: boolean
  /** Who has written it. */
  name?: string
  /** The part of its text that is meant. */
  quote?: string | null
  onOpen?: () => void
}

/** Says above a message to which other one it belongs, and leads there. */
export function ChatReplyReference({ kind = 'reply', onOpen, ...props }: ChatReplyReferenceProps) {
  const t = useText()
  const { language } = useLanguage()
  const { entry, isLoading, name, quote } = props
  const summary = useSummary(entry)
  const text = summary && quote ? `“${quote.trim()}”` : (summary?.snippet ?? '')
  const isMissing = kind === 'reply' && !text && !isLoading
  const said = {
    reply: t('Replying to'),
    'shared-message': t('Shared message'),
    'shared-reply': name ? t('Shared reply to') : t('Shared reply'),
  }
  const Icon = kind === 'reply' ? RiridaReply : RiridaForward
  const content = (
    <>
      {summary?.picture ? (
        <img src={summary.picture} alt="" loading="lazy" />
      ) : (
        <Icon size={14} aria-hidden className="rtl:-scale-x-100" />
      )}
      <span className="chat-reply-reference-copy">
        <span className="chat-reply-reference-who">
          {said[kind]} {name && <bdi>{name}</bdi>}
        </span>
        {(text || isMissing) && (
          <span className="chat-reply-reference-text" dir={detectTextDirection(text)}>
            {text.slice(0, MOST_SHOWN) || t('Original message unavailable')}
          </span>
        )}
      </span>
    </>
  )
  const look = { className: 'chat-reply-reference', dir: directionOf(language), 'data-reply-reference': kind }
  if (!onOpen) return <span {...look}>{content}</span>
  return (
    <button type="button" {...look} onClick={onOpen}>
      {content}
    </button>
  )
}

/** A message in one line, with a small picture of its first file. */
function useSummary(entry: RecordOf<'ChatMessage'> | undefined) {
  const t = useText()
  if (!entry || entry.deleted_at) return
  const words = stripChatFormatting(toMentionPlainText(displayMessageBody(entry))).trim()
  const [file] = entry.attachments ?? []
  if (!file) return { snippet: words || entry.post_title || '…' }
  const { file_name, file_type, send_as_file } = normalizeAttachment(file)
  const kind = send_as_file ? 'file' : fileKindOf(file_name, file_type)
  const media = { image: t('Photo'), video: t('Video'), audio: t('Audio') } as Partial<Record<typeof kind, string>>
  const name = isVoiceNoteAttachment(file) ? t('Voice message') : (media[kind] ?? attachmentFileName(file))
  return {
    snippet: joinFacts([name, words]),
    picture: kind === 'image' ? apiFilePreviewUrl(file) : undefined,
  }
}
