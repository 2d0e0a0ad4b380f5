import { stripChatFormatting } from '#common/chat/chatFormatting.ts'
import { displayMessageBody } from '#common/chat/displayMessageBody.ts'
import type { RecordOf } from '#common/core/records.ts'
import { typedLine } from '#common/core/text/plainText.ts'
import { namesOfFiles } from '#common/files/namesOfFiles.ts'
import { withoutSigns } from '#server/chat/shared/mentions.ts'

type Written = Pick<RecordOf<'ChatMessage'>, 'body_rich' | 'attachments' | 'post_title' | 'shared_message'>

/**
 * A message as it reads, to be searched and announced: markup in it is meant as it stands. One of files alone is known by their
 * names, and a post by its title, too. That it was passed on is said by a sign, which all languages know.
 */
export function wordsOf(message: Written) {
  const { attachments = [], post_title: title, shared_message: shared } = message
  const words = typedLine(stripChatFormatting(withoutSigns(displayMessageBody(message)))) || namesOfFiles(attachments)
  return [title && `${title} —`, shared && '↪', words].filter(Boolean).join(' ')
}
