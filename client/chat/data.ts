import type { OptimisticPlan } from '#client/core/data/optimisticChanges.ts'
import { invalidateAfterWrite, invalidateChatReads } from '#client/core/data/readInvalidation.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/chat/functions.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'

const isChatAlone = { invalidate: invalidateChatReads }

/** What a change will probably make of a message. */
const changed = (id: string, patch: Patch<'ChatMessage'>): OptimisticPlan<{ message: RecordOf<'ChatMessage'> }> => ({
  entity: 'ChatMessage',
  action: 'updated',
  id,
  patch,
  recordIn: ({ message }) => message,
})

export const {
  getChatChannels,
  getChatMessages,
  sendChatMessage,
  scheduleMessage,
  sendMessageNow,
  cancelMessage,
  updateChatMessage,
  deleteChatMessage,
  pinChatMessage,
  unpinChatMessage,
  updateDecisionPoll,
  assignChatMessage,
  remindOfMessage,
  addChatReaction,
  searchChatMessages,
  acknowledgeChatMentions,
  acknowledgeChatMessageDelivery,
  getChatMessageReceipts,
  getChatMessageInfo,
  getChatLinkPreview,
  updateChatReadState,
  saveChatConversationPreference,
  translateChatText,
  transcribeVoiceNote,
  createDM,
  openSavedMessages,
  findMessengerContact,
  getContactHandle,
  getChatInboundAddress,
  inviteMessengerContact,
  respondToMessageRequest,
  createChatChannel,
  updateChatChannel,
  updateChatSubject,
  deleteChatChannel,
  unfollowChatChannel,
  getReplyThreads,
  markReplyThreadRead,
  checkChatSend,
  keepUnsentFiles,
} = callable(functions, {
  sendChatMessage: isChatAlone,
  scheduleMessage: { invalidate: () => invalidateAfterWrite('ScheduledMessage') },
  cancelMessage: {
    invalidate: () => invalidateAfterWrite('ScheduledMessage'),
    plan: ({ messageId: id }) => ({ entity: 'ScheduledMessage', action: 'deleted', id }),
  },
  updateChatMessage: {
    ...isChatAlone,
    plan: ({ messageId, bodyRich }) => changed(messageId, { body_rich: bodyRich, edited_at: new Date().toISOString() }),
  },
  deleteChatMessage: {
    ...isChatAlone,
    plan: ({ message_id: id }) => ({ entity: 'ChatMessage', action: 'deleted', id }),
  },
  pinChatMessage: { ...isChatAlone, plan: ({ messageId }) => changed(messageId, { is_pinned: true }) },
  unpinChatMessage: { ...isChatAlone, plan: ({ messageId }) => changed(messageId, { is_pinned: null }) },
  addChatReaction: {
    ...isChatAlone,
    plan: ({ messageId }) => changed(messageId, {}), // useReactions shows it at once
  },
  updateDecisionPoll: { ...isChatAlone, plan: ({ messageId }) => changed(messageId, {}) },
  assignChatMessage: {
    ...isChatAlone,
    plan: ({ messageId, assignedTo, status }) =>
      changed(messageId, {
        ...(assignedTo !== undefined && { assigned_to: assignedTo, assigned_status: assignedTo ? 'open' : null }),
        ...(status && { assigned_status: status }),
      }),
  },
  remindOfMessage: { invalidate: () => invalidateAfterWrite('MessageReminder') },
  updateChatReadState: isChatAlone,
  acknowledgeChatMentions: { invalidate: () => {} },
  acknowledgeChatMessageDelivery: { invalidate: () => {} },
  saveChatConversationPreference: isChatAlone,
  markReplyThreadRead: isChatAlone,
  respondToMessageRequest: isChatAlone,
})
