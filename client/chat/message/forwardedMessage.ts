import { titledBody } from '#client/chat/message/messageCopyText.ts'
import { attachmentMediaUrl } from '#client/core/files/attachments.ts'
import { displayMessageBody } from '#common/chat/displayMessageBody.ts'
import type { OutgoingChatMessage } from '#common/chat/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

type Message = RecordOf<'ChatMessage'>

/** What is sent to pass a message on, or only a part of its text. `label` says so where there is nothing but text. */
export function buildForwardedMessage(
  message: Message,
  { label, selectedText = '' }: { label: string; selectedText?: string },
): Pick<OutgoingChatMessage, 'bodyRich' | 'attachments' | 'sharedMessageId'> {
  const text = selectedText.trim() || titledBody({ ...message, body_rich: displayMessageBody(message) })
  const attachments = (message.attachments ?? [])
    .filter(file => attachmentMediaUrl(file) !== '#')
    // Only whoever has sent a file can take it back.
    .map(file => Object.fromEntries(Object.entries(file).filter(([name]) => name !== 'delete_token')))
  return { bodyRich: [`↪ ${label}`, text].filter(Boolean).join('\n\n'), attachments, sharedMessageId: message.id }
}
