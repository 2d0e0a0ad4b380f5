import { draftKey } from '#client/core/device/drafts.ts'

/** What somebody types in a conversation, or in a thread, and what waits there. */
export const conversationScope = (channelId: string, parentMessageId?: string) =>
  draftKey('chat', channelId, ...(parentMessageId ? [parentMessageId] : []))
