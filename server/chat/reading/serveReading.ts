import { z } from 'zod'
import type * as functions from '#common/chat/functions.ts'
import { inChannel, instant, mode, numbers, onMessage, seen, text } from '#server/chat/inputs.ts'
import { serveNewMembers } from '#server/chat/reading/beginAsMember.ts'
import {
  acknowledgeMentions,
  keepPreference,
  markRead,
  markThreadRead,
  noteDelivery,
} from '#server/chat/reading/markRead.ts'
import { readMessages } from '#server/chat/reading/readMessages.ts'
import { readThreads } from '#server/chat/reading/threads.ts'
import { onOwn, signedIn } from '#server/core/access.ts'
import type { Registry } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'

/** What people read, and how far they have read. */
export function serveReading(f: Registry<typeof functions>) {
  f.record('ChatReadState', {
    fields: {
      channel_id: id,
      read_number: z.number().int(),
      last_read_message_id: text,
      last_read_at: instant,
      seen,
      delivered: seen,
      hidden_numbers: numbers,
      marked_unread: z.boolean().optional(),
      pinned_at: instant,
      archived_at: instant,
      unfollowed_at: instant,
      notification_mode: mode.nullish(),
      unmuted_mode: mode.nullish(),
      notification_exceptions: z.partialRecord(z.enum(['inApp', 'push', 'email', 'sms']), z.boolean()).nullish(),
    },
    home: 'account',
    parent: { ChatChannel: 'channel_id' },
    skipsTrash: true,
  })
  f.record('ChatMention', {
    fields: { channel_id: id, message_id: id, number: z.number().int(), parent_message_id: text },
    home: 'account',
    parent: { ChatChannel: 'channel_id' },
    skipsTrash: true,
  })
  f.record('ReplyReadState', {
    fields: {
      root_message_id: id,
      read_number: z.number().int(),
      last_read_at: z.string().optional(),
      seen,
      delivered: seen,
      hidden_numbers: numbers,
      marked_unread: z.boolean().optional(),
    },
    home: 'account',
    parent: { ChatMessage: 'root_message_id' },
    skipsTrash: true,
  })
  serveNewMembers(f)
  f.function(
    'getChatMessages',
    {
      input: {
        channelId: id,
        limit: z.number().int().min(1).max(500).optional(),
        anchorUnread: z.boolean().optional(),
        anchorMessageId: id.optional(),
        before: z.string().optional(),
        after: z.string().optional(),
        parentMessageId: id.optional(),
      },
      access: inChannel,
    },
    readMessages,
  )
  f.function(
    'updateChatReadState',
    {
      input: { channelId: id, lastReadMessageId: id },
      access: [inChannel, onOwn('ChatMessage', 'lastReadMessageId', 'VIEW')],
    },
    markRead,
  )
  f.function('acknowledgeChatMessageDelivery', { input: { messageId: id }, access: onMessage }, noteDelivery)
  f.function(
    'acknowledgeChatMentions',
    { input: { channelId: id, messageIds: z.array(id).max(500) }, access: inChannel },
    acknowledgeMentions,
  )
  f.function(
    'saveChatConversationPreference',
    {
      input: {
        channelId: id,
        pinned: z.boolean().optional(),
        archived: z.boolean().optional(),
        read: z.literal(true).optional(),
        unread: z.boolean().optional(),
      },
      access: inChannel,
    },
    keepPreference,
  )
  f.function(
    'getReplyThreads',
    {
      input: {
        workspace_id: z.string(),
        counts_only: z.boolean().optional(),
        limit: z.number().int().min(1).optional(),
      },
      access: signedIn,
    },
    readThreads,
  )
  f.function(
    'markReplyThreadRead',
    {
      input: {
        source_type: z.literal('chat'),
        root_message_id: id,
        lastReadMessageId: id.optional(),
        unread: z.boolean().optional(),
      },
      access: onOwn('ChatMessage', 'root_message_id', 'VIEW'),
    },
    markThreadRead,
  )
}
