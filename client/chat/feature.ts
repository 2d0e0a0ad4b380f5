import { followOutbox } from '#client/chat/conversation/outgoing.ts'
import { followConversations } from '#client/chat/shared/conversations.ts'
import type { Feature } from '#client/core/feature.ts'

const chat: Feature = {
  start() {
    followConversations()
    followOutbox()
  },
}
export default chat
