import { z } from 'zod'
import { MOST_CHARACTERS } from '#common/chat/checkLength.ts'
import type * as functions from '#common/chat/functions.ts'
import { changeReaction } from '#common/chat/reactions.ts'
import type { CallEvent } from '#common/chat/records.ts'
import { SHARED_KINDS } from '#common/chat/sharedItems.ts'
import type { RecordOf } from '#common/core/records.ts'
import { languages } from '#common/core/text/language.ts'
import { fileGone } from '#server/chat/errors.ts'
import {
  attachments,
  email,
  inChannel,
  instant,
  number,
  numbers,
  postKind,
  text,
  writesThere,
} from '#server/chat/inputs.ts'
import { assignMessage } from '#server/chat/messages/assignMessage.ts'
import { pinMessage, takeOpenMessage, updateMessage } from '#server/chat/messages/changeMessage.ts'
import { deleteMessage } from '#server/chat/messages/deleteMessage.ts'
import { offerMessage } from '#server/chat/messages/offerMessage.ts'
import {
  countOld,
  deleteOldMessages,
  lookForOldMessages,
  serveDeleting,
  serveLooking,
} from '#server/chat/messages/oldMessages.ts'
import { remindLater, remindOfMessage, serveReminder } from '#server/chat/messages/remindOfMessage.ts'
import { serveReturning } from '#server/chat/messages/returnAssigned.ts'
import { hasArrived, sendMessage } from '#server/chat/messages/sendMessage.ts'
import { serveTelling, tellOfMessage } from '#server/chat/messages/tellOfMessage.ts'
import { openTranscriber } from '#server/chat/messages/transcribe.ts'
import { openTranslator } from '#server/chat/messages/translateText.ts'
import { updatePoll } from '#server/chat/messages/updatePoll.ts'
import { onOwn, owner, signedIn } from '#server/core/access.ts'
import type { Registry } from '#server/core/feature.ts'
import { findFiles, renewFiles } from '#server/core/files/files.ts'
import { withoutClosedFiles } from '#server/core/files/namedFiles.ts'
import { id } from '#server/core/inputs.ts'
import { textPart } from '#server/inbox/shared/quoted.ts'

export function serveMessages(f: Registry<typeof functions>) {
  f.record('ChatMessage', {
    fields: {
      channel_id: id,
      sender_id: email,
      body_rich: z.string(),
      body_text: z.string().optional(),
      message_type: z.enum(['MESSAGE', 'POST', 'CALL_EVENT']).optional(),
      call: z.custom<CallEvent>().nullish(),
      post_title: text,
      post_kind: postKind.nullish(),
      number: z.number().int(),
      client_request_id: id,
      rule_name: z.string().optional(),
      parent_message_id: text,
      reply_to_message_id: text,
      reply_quote_text: text,
      attachments: attachments.optional(),
      file_names: z.array(z.string()).optional(),
      shared_kinds: z.array(z.enum(SHARED_KINDS)).optional(),
      reactions: z.record(z.string(), z.array(email)).optional(),
      reaction_details: z.array(z.object({ emoji: z.string(), email, reacted_at: z.string() })).optional(),
      edited_at: instant,
      deleted_at: instant,
      is_pinned: z.boolean().nullish(),
      pinned_at: instant,
      pinned_by: text,
      shared_message: z.object({ id, is_reply: z.boolean(), workspace_id: id.nullish() }).nullish(),
      decision_poll: z
        .object({
          options: z.array(z.string()),
          votes: z.record(z.string(), z.number().int()),
          closesAt: instant,
          closed: z.boolean().optional(),
        })
        .nullish(),
      assigned_to: text,
      assigned_by: text,
      assigned_status: z.enum(['open', 'resolved']).nullish(),
      assigned_excerpt: text,
      has_replies: z.boolean().optional(),
      last_reply_number: number,
      last_reply_at: instant,
      deleted_numbers: numbers,
      thread_emails: z.array(email).optional(),
    },
    parent: { ChatChannel: 'channel_id' },
    read: 'VIEW',
    write: 'SYSTEM',
    series: 'parent_message_id',
    index: [
      'client_request_id',
      'reply_to_message_id',
      'thread_emails',
      'is_pinned',
      'assigned_status',
      'shared_kinds',
      'has_replies',
      'message_type',
    ],
    search: ['body_text', 'file_names'],
    found: ({ id, body_text = '', sender_id, channel_id, parent_message_id }) => ({
      kind: 'message',
      title: body_text,
      author: sender_id,
      channel_id,
      message_id: id,
      root_message_id: parent_message_id,
    }),
    projections: {
      shown: { without: ['body_text', 'file_names'] },
      dates: ['number'],
      words: ['body_text', 'file_names', 'attachments', 'deleted_at'],
    },
    hiddenBy: 'HiddenMessage',
    sample: { sender_id: 'ada@example.com' },
    skipsTrash: true,
  })
  f.record('HiddenMessage', {
    fields: { message_id: id, channel_id: id },
    home: 'account',
    parent: { ChatMessage: 'message_id' },
    skipsTrash: true,
  })
  f.record('ChatSavedReply', {
    fields: {
      title: z.string().trim().min(1).max(200),
      body: z.string().trim().min(1).max(MOST_CHARACTERS),
    },
    home: 'person',
    skipsTrash: true,
  })
  offerMessage()
  f.job(tellOfMessage, serveTelling)
  serveReturning(f)
  f.function(
    'sendChatMessage',
    {
      input: {
        client_request_id: id,
        channelId: id,
        bodyRich: z.string().max(MOST_CHARACTERS),
        parentMessageId: id.optional(),
        replyToMessageId: id.optional(),
        quoteText: z.string().max(1024).optional(),
        sharedMessageId: id.optional(),
        attachments: attachments.optional(),
        pollOptions: z.array(z.string().trim().min(1).max(100)).min(2).max(10).optional(),
        pollClosesAt: z.iso.datetime().optional(),
        postTitle: z.string().trim().min(1).max(180).optional(),
        postKind: postKind.optional(),
        silent: z.literal(true).optional(),
      },
      access: writesThere,
      once: 'CHAT_MESSAGE',
    },
    sendMessage,
  )
  f.function('checkChatSend', { input: { channelId: id, requestId: id }, access: inChannel }, async (sent, c) => ({
    confirmed: await hasArrived(sent, c),
  }))
  f.function(
    'keepUnsentFiles',
    { input: { keys: z.array(z.string().max(100)).max(100) }, access: signedIn },
    async ({ keys }, c) => {
      if ((await findFiles(c.queries, keys)).length < new Set(keys).size) throw fileGone()
      renewFiles(c.queries, c.caller.account, keys)
      return {}
    },
  )
  const changesMessage = onOwn('ChatMessage', 'messageId', 'COMMENT')
  f.function(
    'updateChatMessage',
    { input: { messageId: id, bodyRich: z.string().max(MOST_CHARACTERS) }, access: changesMessage },
    updateMessage,
  )
  f.function(
    'deleteChatMessage',
    {
      input: { message_id: id, delete_scope: z.enum(['me', 'everyone']) },
      access: onOwn('ChatMessage', 'message_id', 'VIEW'),
    },
    deleteMessage,
  )
  f.job(lookForOldMessages, serveLooking)
  f.job(deleteOldMessages, serveDeleting)
  f.function('countOldMessages', { input: { days: z.int().min(1).max(3650) }, access: owner }, countOld)
  f.function('pinChatMessage', { input: { messageId: id }, access: changesMessage }, (input, c) =>
    pinMessage(input, c, true),
  )
  f.function('unpinChatMessage', { input: { messageId: id }, access: changesMessage }, (input, c) =>
    pinMessage(input, c, false),
  )
  f.function(
    'updateDecisionPoll',
    {
      input: { messageId: id, choice: z.number().int().min(0).nullable(), close: z.boolean() },
      access: changesMessage,
    },
    updatePoll,
  )
  f.function(
    'assignChatMessage',
    {
      input: {
        messageId: id,
        assignedTo: email.nullish(),
        excerpt: z.string().max(1024).optional(),
        status: z.enum(['open', 'resolved']).optional(),
      },
      access: changesMessage,
    },
    assignMessage,
  )
  f.function(
    'addChatReaction',
    {
      input: { messageId: id, emoji: z.emoji().max(32), isOn: z.boolean() },
      access: changesMessage,
    },
    async ({ messageId, emoji, isOn }, c) => {
      await takeOpenMessage(c, messageId)
      const change = { emoji, isOn, email: c.caller.email }
      const react = (message: RecordOf<'ChatMessage'>) => changeReaction(message, change, new Date().toISOString())
      return { message: await c.asSystem.update('ChatMessage', messageId, react) }
    },
  )
  f.record('MessageReminder', {
    fields: { message_id: id, remind_at: z.iso.datetime(), part: textPart.nullish() },
    home: 'account',
    parent: { ChatMessage: 'message_id' },
    write: 'SYSTEM',
    skipsTrash: true,
  })
  f.job(remindLater, serveReminder)
  f.function(
    'remindOfMessage',
    {
      input: {
        message_id: id,
        remind_at: z.iso.datetime().nullable(),
        selected_text: z.string().trim().max(1024).optional(),
      },
      access: onOwn('ChatMessage', 'message_id', 'VIEW'),
    },
    remindOfMessage,
  )
  const translate = openTranslator(f.settings)
  f.function(
    'translateChatText',
    { input: { text: z.string().trim().min(1).max(20_000), targetLanguage: z.enum(languages) }, access: signedIn },
    translate,
  )
  const transcribe = openTranscriber(f.settings)
  f.function(
    'transcribeVoiceNote',
    {
      input: { messageId: id, language: z.enum(['fa', 'en']) },
      access: onOwn('ChatMessage', 'messageId', 'VIEW'),
    },
    async ({ messageId, language }, c) => {
      const { attachments } = await c.get('ChatMessage', messageId)
      return transcribe(await withoutClosedFiles(c.queries, messageId, { attachments }), language)
    },
  )
}
