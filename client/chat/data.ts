import { invalidateChatReads } from '#client/core/data/readInvalidation.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/chat/functions.ts'

const isChatAlone = { invalidate: invalidateChatReads }

export const {
  getChatChannels,
  getChatMessages,
  sendChatMessage,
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
  updateChatReadState: isChatAlone,
  saveChatConversationPreference: isChatAlone,
  markReplyThreadRead: isChatAlone,
})
