import { messagePreview } from '#client/chat/message/messageCopyText.ts'
import { attachmentFileName } from '#client/core/files/attachments.ts'
import { excerptAround } from '#common/core/markWords.ts'
import type { RecordOf } from '#common/core/records.ts'

/** So much is shown of a long message. */
const LENGTH = 160

/** The passage of a message, or the name of its file, for which it was found. */
export function chatSearchSnippet(message: RecordOf<'ChatMessage'>, search: string) {
  const { post_title, attachments = [] } = message
  const texts = [messagePreview(message), post_title ?? '', ...attachments.map(file => attachmentFileName(file))]
  const passage = texts.map(text => excerptAround(text, search, LENGTH)).find(Boolean)
  return passage ?? (texts.find(Boolean) ?? '').slice(0, LENGTH)
}
