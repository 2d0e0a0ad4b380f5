import type { OutgoingChatMessage } from '#common/chat/functions.ts'
import { sendMessage } from '#server/chat/sendMessage.ts'
import type { Changing } from '#server/core/feature.ts'

/** Writes into a conversation in the name of the caller, if they may write there. */
export async function postMessage(c: Changing, message: OutgoingChatMessage) {
  await c.check('ChatChannel', message.channelId, 'COMMENT')
  return (await sendMessage(message, c)).message
}
