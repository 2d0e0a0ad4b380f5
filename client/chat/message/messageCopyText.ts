import { attachmentFileName, attachmentMediaUrl } from '#client/core/files/attachments.ts'
import { resolveMediaUrl } from '#client/core/files/fileAddresses.ts'
import { stripChatFormatting } from '#common/chat/chatFormatting.ts'
import { isVoiceNoteAttachment } from '#common/files/fileKinds.ts'
import { namesOfFiles } from '#common/files/namesOfFiles.ts'
import { toMentionPlainText } from '#common/people/mentions.ts'

interface Said {
  post_title?: string | null
  body_rich: string
  attachments?: object[]
}

/** What somebody has said, to know it by. What they hide stays hidden. */
export const messagePreview = ({ body_rich, attachments = [] }: Said) =>
  stripChatFormatting(toMentionPlainText(body_rich)).trim() ||
  attachments.map(file => (isVoiceNoteAttachment(file) ? namesOfFiles([file]) : attachmentFileName(file))).join(', ')

/** What somebody has written, as it is stored. A post begins with its title. */
export const titledBody = ({ post_title, body_rich }: Said) => [post_title, body_rich.trim()].filter(Boolean).join('\n')

/** The same with the names and addresses of its files. */
export const messageStoredText = ({ attachments = [], ...said }: Said) =>
  [
    titledBody(said),
    ...attachments.map(file => `${attachmentFileName(file)} ${resolveMediaUrl(attachmentMediaUrl(file))}`.trim()),
  ]
    .filter(Boolean)
    .join('\n')

/** The same as plain text to take along. */
export const messageCopyText = ({ body_rich, ...said }: Said) =>
  messageStoredText({
    ...said,
    body_rich: stripChatFormatting(toMentionPlainText(body_rich), { revealSpoilers: true }),
  })
