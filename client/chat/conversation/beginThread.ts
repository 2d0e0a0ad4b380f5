import type { Message } from '#client/chat/conversation/createMessageWindow.ts'
import { markReplyThreadRead } from '#client/chat/data.ts'

/** Says how far the person reads a thread, once for each time that they open it: they may have marked it as unread meanwhile. */
export function beginThread(root_message_id: string) {
  let told = 0
  return ({ id, number, parent_message_id }: Message) => {
    if (parent_message_id !== root_message_id || number <= told) return
    const before = told
    told = number
    markReplyThreadRead({ source_type: 'chat', root_message_id, lastReadMessageId: id }).catch(
      () => (told = before), // the next look says it again
    )
  }
}
