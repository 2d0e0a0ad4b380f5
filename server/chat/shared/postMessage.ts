import type { OutgoingChatMessage } from '#common/chat/functions.ts'
import { checkWriter } from '#server/chat/requests.ts'
import { sendMessage } from '#server/chat/sendMessage.ts'
import type { Changing } from '#server/core/feature.ts'

/** Writes into a conversation in the name of the caller, if they may write there. */
export async function postMessage(c: Changing, message: OutgoingChatMessage) {
  await c.check('ChatChannel', message.channelId, 'COMMENT')
  checkWriter(c, await c.get('ChatChannel', message.channelId))
  // Whoever a rule writes for is not here to have read what stands above.
  return (await sendMessage(message, c, { isHere: !c.caller.cause?.ruleName })).message
}
