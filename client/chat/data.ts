import { invalidateChatReads } from '#client/core/data/readInvalidation.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/chat/functions.ts'

const isChatAlone = { invalidate: invalidateChatReads }

export const {
  getChatChannels,
  getChatMessages,
  sendChatMessage,
  addChatReaction,
  updateChatReadState,
  saveChatConversationPreference,
  createDM,
  openSavedMessages,
  createChatChannel,
  updateChatChannel,
  updateChatSubject,
  deleteChatChannel,
  unfollowChatChannel,
  getReplyThreads,
  markReplyThreadRead,
} = callable(functions, {
  sendChatMessage: isChatAlone,
  addChatReaction: {
    ...isChatAlone,
    plan: ({ messageId }) => ({
      entity: 'ChatMessage',
      action: 'updated',
      id: messageId,
      patch: {}, // useReactions shows it at once
      recordIn: ({ message }) => message,
    }),
  },
  updateChatReadState: isChatAlone,
  saveChatConversationPreference: isChatAlone,
  markReplyThreadRead: isChatAlone,
})
