import type * as functions from '#common/chat/functions.ts'
import { inChannel, onMessage } from '#server/chat/inputs.ts'
import { readMessageInfo, readReceipts } from '#server/chat/signals/receipts.ts'
import { serveTyping } from '#server/chat/signals/typing.ts'
import type { Registry } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'

/** Who is typing, and who has seen what. */
export function serveSignals(f: Registry<typeof functions>) {
  serveTyping(f)
  f.function(
    'getChatMessageReceipts',
    { input: { channelId: id, parentMessageId: id.optional() }, access: inChannel },
    readReceipts,
  )
  f.function('getChatMessageInfo', { input: { messageId: id }, access: onMessage }, readMessageInfo)
}
