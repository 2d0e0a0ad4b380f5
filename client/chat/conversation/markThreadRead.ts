import type { Message } from '#client/chat/conversation/createMessageWindow.ts'
import { markReplyThreadRead } from '#client/chat/data.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'

const told = new Map<string, number>()

/** Says once how far the person has read a thread. */
export function markThreadRead({ id, number, parent_message_id: root }: Message) {
  const before = root ? (told.get(root) ?? 0) : Infinity
  if (!root || number <= before) return
  told.set(root, number)
  markReplyThreadRead({ source_type: 'chat', root_message_id: root, lastReadMessageId: id }).catch(
    () => told.set(root, before), // the next look says it again
  )
}

registerAccountCleanup(() => told.clear())
