import { useRef } from 'react'
import { sendChatMessage } from '#client/chat/data.ts'
import { publishEntityChange } from '#client/core/data/changes.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import type { OutgoingChatMessage } from '#common/chat/functions.ts'

/** Sends what somebody has written in a dialog. If they have to send the same again, it still arrives once. */
export function useSendOnce(prefix: string) {
  const last = useRef({ id: '', content: '' })
  return async (said: Omit<OutgoingChatMessage, 'client_request_id'>) => {
    const content = JSON.stringify(said)
    if (last.current.content !== content) last.current = { id: newClientRequestId(prefix), content }
    const { id } = last.current
    const { message } = await sendChatMessage({ client_request_id: id, ...said })
    publishEntityChange('ChatMessage', 'created', message, 'confirmed', id)
  }
}
