import { stripChatFormatting } from '#common/chat/chatFormatting.ts'
import { typedLine } from '#common/core/text/plainText.ts'
import { withoutSigns } from '#server/chat/shared/mentions.ts'

/** A message as it reads, to be searched and announced: markup in it is meant as it stands. One of files alone is known by their names. */
export const wordsOf = (bodyRich: string, attachments: object[]) =>
  typedLine(stripChatFormatting(withoutSigns(bodyRich))) ||
  attachments.map(file => String(Object(file).file_name ?? '')).join(', ')
