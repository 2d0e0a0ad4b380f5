import { stripChatFormatting } from '#common/chat/chatFormatting.ts'
import { typedLine } from '#common/core/text/plainText.ts'
import { namesOfFiles } from '#common/files/namesOfFiles.ts'
import { withoutSigns } from '#server/chat/shared/mentions.ts'

/**
 * A message as it reads, to be searched and announced: markup in it is meant as it stands. One of files alone is known by their
 * names, and a post by its title, too.
 */
export function wordsOf(bodyRich: string, attachments: object[], title?: string | null) {
  const words = typedLine(stripChatFormatting(withoutSigns(bodyRich))) || namesOfFiles(attachments)
  return title ? `${title} — ${words}` : words
}
