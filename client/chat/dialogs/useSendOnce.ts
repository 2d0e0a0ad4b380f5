import { sendChatMessage } from '#client/chat/data.ts'
import { publishEntityChange } from '#client/core/data/changes.ts'
import { useRequestKey } from '#client/core/data/useRequestKey.ts'
import type { OutgoingChatMessage } from '#common/chat/functions.ts'

/** Sends what somebody has written in a dialog. If they have to send the same again, it still arrives once. */
export function useSendOnce(prefix: string) {
  const keyFor = useRequestKey(prefix)
  return async (said: Omit<OutgoingChatMessage, 'client_request_id'>) => {
    const id = keyFor(said)
    const { message } = await sendChatMessage({ client_request_id: id, ...said })
    publishEntityChange('ChatMessage', 'created', message, 'confirmed', id)
  }
}
