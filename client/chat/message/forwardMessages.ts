import { openSavedMessages, sendChatMessage } from '#client/chat/data.ts'
import { textIn } from '#client/chat/lateCopy.ts'
import { buildForwardedMessage } from '#client/chat/message/forwardedMessage.ts'
import type { RecordOf } from '#common/core/records.ts'

interface Forwarded {
  messages: readonly RecordOf<'ChatMessage'>[]
  /** The part of the only one that is meant. */
  selectedText?: string
  channelId: string
  /** The same in every attempt, so that nothing arrives twice. */
  requestId: string
}

/** Passes messages on, one after the other. */
export async function forwardMessages({ messages, selectedText, channelId, requestId }: Forwarded) {
  for (const message of messages)
    await sendChatMessage({
      client_request_id: `${requestId}:${message.id}`,
      channelId,
      ...buildForwardedMessage(message, { label: textIn()('Forwarded'), selectedText }),
    })
}

/** Keeps messages where only the person sees them. */
export async function saveMessages(saved: Omit<Forwarded, 'channelId'>) {
  const { channel } = await openSavedMessages({})
  await forwardMessages({ ...saved, channelId: channel.id })
}
