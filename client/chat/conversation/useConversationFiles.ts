import { conversationScope } from '#client/chat/conversationScope.ts'
import { MAX_MESSAGE_ATTACHMENTS } from '#client/files/shared/message/splitMessageAttachments.ts'
import { useUploads } from '#client/files/shared/useUploads.ts'
import type { Conversation } from '#common/chat/functions.ts'

/** The files that are to go with the next message, in a conversation or in one of its threads. */
export const useConversationFiles = ({ id, workspace_id }: Conversation, parentMessageId?: string) =>
  useUploads(conversationScope(id, parentMessageId), {
    purpose: parentMessageId ? 'chat_thread_attachment' : 'chat_attachment',
    workspaceId: workspace_id,
    most: MAX_MESSAGE_ATTACHMENTS,
    mediaDisposition: 'compressed',
  })
