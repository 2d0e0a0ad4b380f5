import type { OutgoingChatMessage } from '#common/chat/functions.ts'
import { checkWriter } from '#server/chat/contacts/requests.ts'
import { sendMessage } from '#server/chat/messages/sendMessage.ts'
import type { Changing } from '#server/core/feature.ts'

/**
 * Writes into a conversation in the name of the caller, if they may write there. Whoever a rule writes for, or who writes by mail, is not
 * here (`isHere`) to have read what stands above.
 */
export async function postMessage(
  c: Changing,
  message: OutgoingChatMessage,
  { isHere = !c.caller.cause?.ruleName } = {},
) {
  await c.check('ChatChannel', message.channelId, 'COMMENT')
  checkWriter(c, await c.get('ChatChannel', message.channelId))
  return (await sendMessage(message, c, { isHere })).message
}
