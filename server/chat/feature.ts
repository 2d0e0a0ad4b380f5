import { randomBytes } from 'node:crypto'
import { z } from 'zod'
import { MOST_CHARACTERS } from '#common/chat/checkLength.ts'
import * as functions from '#common/chat/functions.ts'
import { isChannelPhoto } from '#common/chat/isChannelPhoto.ts'
import { changeReaction } from '#common/chat/reactions.ts'
import type { CallEvent } from '#common/chat/records.ts'
import { SHARED_KINDS } from '#common/chat/sharedItems.ts'
import type { RecordOf } from '#common/core/records.ts'
import { languages } from '#common/core/text/language.ts'
import type { InteractionLook } from '#common/interactions/places.ts'
import { arrangeChannel, changeChannel, createChannel, deleteChannel, leaveChannel } from '#server/chat/channels.ts'
import { rememberLinkPreviews } from '#server/chat/links/rememberLinkPreviews.ts'
import { acknowledgeMentions, keepPreference, markRead, markThreadRead, noteDelivery } from '#server/chat/markRead.ts'
import { assignMessage } from '#server/chat/messages/assignMessage.ts'
import { pinMessage, takeOpenMessage, updateMessage } from '#server/chat/messages/changeMessage.ts'
import { deleteMessage } from '#server/chat/messages/deleteMessage.ts'
import { remindLater, remindOfMessage, serveReminder } from '#server/chat/messages/remindOfMessage.ts'
import { openTranscriber } from '#server/chat/messages/transcribe.ts'
import { openTranslator } from '#server/chat/messages/translateText.ts'
import { updatePoll } from '#server/chat/messages/updatePoll.ts'
import { offerMessage } from '#server/chat/offerMessage.ts'
import { readMessages } from '#server/chat/readMessages.ts'
import { findContact, invite, respond, serveContactInvitations } from '#server/chat/requests.ts'
import {
  cancelMessage,
  scheduleMessage,
  sendScheduled,
  serveScheduled,
} from '#server/chat/scheduled/scheduleMessage.ts'
import { searchMessages } from '#server/chat/search/searchMessages.ts'
import { sendMessage } from '#server/chat/sendMessage.ts'
import { listConversations } from '#server/chat/shared/listConversations.ts'
import { openDirect, openDirectWith } from '#server/chat/shared/openDirect.ts'
import { readMessageInfo, readReceipts } from '#server/chat/signals/receipts.ts'
import { serveTyping } from '#server/chat/signals/typing.ts'
import { serveTelling, tellOfMessage } from '#server/chat/tellOfMessage.ts'
import { readThreads } from '#server/chat/threads.ts'
import { member, onOwn, signedIn } from '#server/core/access.ts'
import { knownHandle } from '#server/core/accounts/handles.ts'
import { feature } from '#server/core/feature.ts'
import { withoutClosedFiles } from '#server/core/files/namedFiles.ts'
import { someOf, timeZone } from '#server/core/inputs.ts'
import { publicFetch } from '#server/core/outside/publicFetch.ts'
import { textPart } from '#server/inbox/shared/quoted.ts'

const id = z.string().min(1).max(100)
const text = z.string().nullish()
const instant = z.string().nullish()
const number = z.number().int().optional()
const numbers = z.array(z.number().int()).optional()
const seen = z.array(z.object({ number: z.number().int(), at: z.string() })).optional()
const email = z.string().trim().toLowerCase()
const mode = z.enum(['all', 'mentions', 'none'])
const postKind = z.enum(['UPDATE', 'ANNOUNCEMENT', 'NEWS'])
const attachments = z.array(z.looseObject({})).max(10)
const inChannel = onOwn('ChatChannel', 'channelId', 'VIEW')
/** Some only read what others write to each other. */
const writesThere = onOwn('ChatChannel', 'channelId', 'COMMENT')

export default feature(functions, f => {
  f.record('ChatChannel', {
    fields: {
      client_request_id: id.optional(),
      type: z.enum(['GROUP', 'TEAM', 'DM']),
      channel_kind: z.enum(['GENERAL', 'SUBJECT', 'ANNOUNCEMENTS', 'ROOM']).nullish(),
      name: z.string().max(200).optional(),
      topic: text,
      description: text,
      subject_id: text,
      is_private: z.boolean().optional(),
      member_emails: someOf(email).optional(),
      access_team_ids: z.array(id).optional(),
      team_id: text,
      icon: text,
      icon_background_color: text,
      channel_photo: text,
      mail_name: text,
      default_notification_mode: mode.optional(),
      saved_messages: z.boolean().optional(),
      section_container_only: z.boolean().optional(),
      source: z.literal('workspace_interaction').nullish(),
      interaction: z.custom<InteractionLook>().nullish(),
      is_read_only: z.boolean().optional(),
      writer_emails: z.array(email).nullish(),
      request_state: z.enum(['pending', 'accepted']).nullish(),
      requested_by_id: text,
      blocked_by_ids: z.array(id).optional(),
      last_message_number: number,
      last_message_id: text,
      last_message_at: text,
      last_message_sender: text,
      last_message_preview: text,
      last_attachment_count: number,
      last_call: z.custom<CallEvent>().nullish(),
      last_everyone_number: number,
      last_seen_number: number,
      deleted_numbers: numbers,
    },
    parent: 'Workspace',
    read: 'VIEW',
    write: 'SYSTEM',
    isPlace: ({ type, is_private }) => type !== 'DM' && !!is_private,
    people: ({ type, member_emails }) => (type === 'DM' ? member_emails! : null),
    index: ['subject_id', 'mail_name'],
    search: ['name', 'topic'],
    found: ({ id, name = '', type, member_emails }) => ({
      kind: 'channel',
      title: name,
      channel_id: id,
      people: type === 'DM' ? member_emails : undefined,
    }),
    skipsTrash: true,
  })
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
      shared_message: z.object({ id, is_reply: z.boolean() }).nullish(),
      decision_poll: z
        .object({
          options: z.array(z.string()),
          votes: z.record(z.string(), z.number().int()),
          closesAt: instant,
          closed: z.boolean().optional(),
        })
        .nullish(),
      assigned_to: text,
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
      words: ['body_text', 'file_names', 'deleted_at'],
    },
    hiddenBy: 'HiddenMessage',
    sample: { sender_id: 'ada@example.com' },
    skipsTrash: true,
  })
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
  f.record('HiddenMessage', {
    fields: { message_id: id, channel_id: id },
    home: 'account',
    parent: { ChatMessage: 'message_id' },
    skipsTrash: true,
  })
  f.record('MessageReminder', {
    fields: { message_id: id, remind_at: z.iso.datetime(), part: textPart.nullish() },
    home: 'account',
    parent: { ChatMessage: 'message_id' },
    write: 'SYSTEM',
    skipsTrash: true,
  })
  f.record('ScheduledMessage', {
    fields: {
      channel_id: id,
      client_request_id: id,
      body_rich: z.string(),
      parent_message_id: text,
      reply_to_message_id: text,
      reply_quote_text: text,
      attachments: attachments.optional(),
      send_at: z.iso.datetime(),
      after_focus_of: text,
      status: z.enum(['PENDING', 'UNAVAILABLE']),
    },
    home: 'account',
    parent: { ChatChannel: 'channel_id' },
    write: 'SYSTEM',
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

  offerMessage()
  f.job(tellOfMessage, serveTelling)
  serveTyping(f)
  serveContactInvitations(f)
  f.job(remindLater, serveReminder)
  f.job(sendScheduled, serveScheduled)

  f.function(
    'getChatChannels',
    {
      input: { scope: z.literal('account').optional(), channelIds: z.array(id).max(1000).optional() },
      access: signedIn,
    },
    async ({ channelIds }, c) => ({ channels: await listConversations(c, channelIds) }),
  )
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
  f.function(
    'scheduleMessage',
    {
      input: {
        channelId: id,
        requestId: id,
        sendAt: z.iso.datetime(),
        afterFocusOf: z.string().trim().toLowerCase().max(300).optional(),
        editId: id.optional(),
        payload: z.object({
          bodyRich: z.string().max(MOST_CHARACTERS),
          parentMessageId: id.optional(),
          replyToMessageId: id.optional(),
          quoteText: z.string().max(1024).optional(),
          attachments: attachments.optional(),
          revision: z.string().optional(),
        }),
      },
      access: writesThere,
    },
    scheduleMessage,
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
  f.function('cancelMessage', { input: { messageId: id }, access: signedIn }, cancelMessage)
  const onMessage = onOwn('ChatMessage', 'messageId', 'VIEW')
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
  f.function(
    'checkChatSend',
    { input: { channelId: id, requestId: id }, access: inChannel },
    async ({ channelId, requestId }, c) => {
      const query = { channel_id: channelId, client_request_id: requestId, created_by: c.caller.email }
      return { confirmed: (await c.list('ChatMessage', { query, limit: 1 })).length > 0 }
    },
  )
  f.function(
    'searchChatMessages',
    {
      input: {
        channelId: id,
        query: z.string().max(200).optional(),
        sender: email.optional(),
        has: z.enum(['file', 'link', 'voice']).optional(),
        since: z.iso.datetime().optional(),
        until: z.iso.datetime().optional(),
        calendarDays: z.literal(true).optional(),
        timeZone: timeZone.optional(),
        cursor: z.string().optional(),
      },
      access: inChannel,
    },
    searchMessages,
  )
  f.function(
    'getChatMessageReceipts',
    { input: { channelId: id, parentMessageId: id.optional() }, access: inChannel },
    readReceipts,
  )
  f.function('getChatMessageInfo', { input: { messageId: id }, access: onMessage }, readMessageInfo)
  const findPreview = rememberLinkPreviews(publicFetch)
  f.function('getChatLinkPreview', { input: { url: z.string().max(2048) }, access: signedIn }, async ({ url }) => ({
    preview: await findPreview(url),
  }))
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

  f.function('createDM', { input: { userId: email }, access: signedIn, inSteps: true }, ({ userId }, c) =>
    openDirectWith(c, userId),
  )
  f.function('findMessengerContact', { input: { identifier: z.string().max(320) }, access: signedIn }, findContact)
  f.function(
    'inviteMessengerContact',
    { input: { email: email.pipe(z.email()) }, access: signedIn, inSteps: true },
    (input, c) => invite(input.email, c),
  )
  f.function(
    'respondToMessageRequest',
    { input: { channelId: id, action: z.enum(['accept', 'block', 'unblock']) }, access: inChannel },
    respond,
  )
  f.function('openSavedMessages', { input: {}, access: signedIn }, (_, c) => openDirect(c, c.caller.email))

  const access = { isPrivate: z.boolean(), memberEmails: z.array(email), accessTeamIds: z.array(id) }
  f.function(
    'createChatChannel',
    {
      input: {
        client_request_id: id.optional(),
        workspace_id: id,
        type: z.literal('GROUP'),
        name: z.string().max(200),
        ...access,
        memberEmails: access.memberEmails.optional(),
        accessTeamIds: access.accessTeamIds.optional(),
        defaultNotificationMode: mode.optional(),
        subjectId: id.optional(),
      },
      access: member,
    },
    createChannel,
  )
  f.function(
    'updateChatChannel',
    {
      input: {
        channelId: id,
        name: z.string().max(200).optional(),
        topic: z.string().trim().max(250).optional(),
        description: z.string().trim().max(5000).optional(),
        isPrivate: access.isPrivate.optional(),
        memberEmails: access.memberEmails.optional(),
        accessTeamIds: access.accessTeamIds.optional(),
      },
      access: inChannel,
    },
    changeChannel,
  )
  f.function(
    'updateChatSubject',
    {
      input: {
        channelId: id,
        isSubject: z.boolean().optional(),
        subjectId: id.nullish(),
        icon: z.string().max(100).optional(),
        iconBackgroundColor: text,
        channelPhoto: z.string().refine(isChannelPhoto, 'This picture is too large, or of another kind.').nullish(),
      },
      access: inChannel,
    },
    arrangeChannel,
  )
  f.function('getContactHandle', { input: { channelId: id }, access: inChannel }, async ({ channelId }, c) => {
    const { type, member_emails = [], request_state } = await c.get('ChatChannel', channelId)
    const other = type === 'DM' && request_state !== 'pending' && member_emails.find(each => each !== c.caller.email)
    return { handle: other ? await knownHandle(c.queries, other) : null }
  })
  f.function('getChatInboundAddress', { input: { channelId: id }, access: inChannel }, async ({ channelId }, c) => {
    const [domain] = f.settings.HOSTED_MAIL?.domains ?? []
    const { type, mail_name: known } = await c.get('ChatChannel', channelId)
    if (!domain || type === 'DM') return { address: null, configured: false }
    const drawn = `channel-${randomBytes(15).toString('hex')}`
    // Two may ask at once: both get the same.
    const name =
      known ??
      (await c.asSystem.update('ChatChannel', channelId, each => ({ mail_name: each.mail_name ?? drawn }))).mail_name!
    return { address: `${name}@${domain}`, configured: true }
  })
  f.function('deleteChatChannel', { input: { channelId: id }, access: member }, ({ channelId }, c) =>
    deleteChannel(channelId, c),
  )
  f.function('unfollowChatChannel', { input: { channelId: id }, access: member }, ({ channelId }, c) =>
    leaveChannel(channelId, c),
  )

  f.function(
    'getReplyThreads',
    { input: { workspace_id: z.string(), counts_only: z.boolean().optional() }, access: signedIn },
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
})
