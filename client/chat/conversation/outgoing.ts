import { conversationScope } from '#client/chat/conversationScope.ts'
import { checkChatSend, sendChatMessage } from '#client/chat/data.ts'
import { chatUrl } from '#client/chat/shared/openConversation.ts'
import type { KeptMessage } from '#client/chat/shared/outgoing/createDelivery.ts'
import { createOutbox } from '#client/chat/shared/outgoing/createOutbox.ts'
import { publishEntityChange } from '#client/core/data/changes.ts'
import type { OutgoingChatMessage } from '#common/chat/functions.ts'

const TIMEOUT_MS = 20_000

export const outgoingMessages = createOutbox<OutgoingChatMessage & KeptMessage>({
  kind: 'chat',
  scopeOf: ({ channelId, parentMessageId }) => conversationScope(channelId, parentMessageId),
  mostFiles: 10,
  addressOf: ({ channelId: channel, parentMessageId: thread }) => chatUrl({ channel, ...(thread && { thread }) }),
  async hasArrived({ channelId, client_request_id: requestId }) {
    return (await checkChatSend({ channelId, requestId, __fresh: true })).confirmed
  },
  async send({ files, ...outgoing }) {
    const { message } = await sendChatMessage({ ...outgoing, attachments: files, __timeoutMs: TIMEOUT_MS })
    // It stands in the conversation before it leaves the outbox.
    publishEntityChange('ChatMessage', 'created', message, 'confirmed', outgoing.client_request_id)
  },
})
