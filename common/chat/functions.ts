import type { NotificationMode } from '#common/chat/badges.ts'
import type { PostKind } from '#common/chat/records.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

export interface Participant {
  id: string
  email: string
  full_name: string
  avatar_url: string
}

/** A conversation as one person has it in their list. */
export interface Conversation extends RecordOf<'ChatChannel'> {
  workspace_name?: string
  /** Of a DM. */
  otherParticipant?: Participant
  /** `last_message_number` less what they have read. */
  unread_count: number
  mention_count: number
  /** Somebody else calls here, and nobody has answered yet. */
  ringing_call_count: number
  read_number: number
  read_state_id: string | null
  marked_unread: boolean
  pinned_at: string | null
  archived_at: string | null
  /** They have left this open channel. Nothing in it is new to them, and writing there brings them back. */
  unfollowed_at: string | null
  /** What they have chosen for this conversation, if anything. */
  notification_mode: NotificationMode | null
  /** What they had chosen before they muted it. */
  unmuted_mode: NotificationMode | null
}

/** Which part of a conversation is wanted. Without any of these, the newest messages. */
export interface MessageWindow {
  /** Around the first unread message. */
  anchorUnread?: boolean
  /** Around this message. */
  anchorMessageId?: string
  /** Before or after this place, which an earlier answer has named. */
  before?: string
  after?: string
  /** The thread under this message instead. */
  parentMessageId?: string
}

export interface MessagePage {
  /** Newest first. */
  messages: RecordOf<'ChatMessage'>[]
  /** There are older ones, before the place `oldest`. */
  has_more: boolean
  /** There are newer ones, after the place `newest`. */
  has_more_after: boolean
  oldest: string | null
  newest: string | null
  anchor_message_id: string | null
  unread_count: number
  read_number: number
  first_unread_message_id: string | null
  /** Older messages that these quote. Those that are deleted are missing. */
  quoted: RecordOf<'ChatMessage'>[]
  /** Messages up to these numbers stay as they are: the caller's own, and those of others. See `isNewWithinWeek`. */
  closed: { own: number; others: number }
}

export interface OutgoingChatMessage {
  /** Sent again with the same id, it is still one message. */
  client_request_id: string
  channelId: string
  bodyRich: string
  parentMessageId?: string
  replyToMessageId?: string
  /** The part of that message which this one answers. */
  quoteText?: string
  /** The message that this one passes on. */
  sharedMessageId?: string
  attachments?: object[]
  /** Makes a poll of it: the text is the question. */
  pollOptions?: string[]
  pollClosesAt?: string
  /** Makes a post of it, of which everyone is told. */
  postTitle?: string
  postKind?: PostKind
  /** Nobody's device rings for it. */
  silent?: true
}

type OfChannel<Input = object> = Input & { channelId: string }
export interface ChannelAnswer {
  channel: RecordOf<'ChatChannel'>
}

/** All conversations of the caller in all their workspaces, or just some of them. */
export const getChatChannels = read<
  (input: { scope?: 'account'; channelIds?: string[] }) => { channels: Conversation[] }
>({ isAccountWide: true, persistMs: 7 * 86_400_000, isKept: ({ channelIds }) => !channelIds })

export const getChatMessages = read<(input: OfChannel<MessageWindow & { limit?: number }>) => MessagePage>({
  isAccountWide: true,
  persistMs: 7 * 86_400_000,
  isKept: ({ before, after, anchorMessageId }) => !before && !after && !anchorMessageId,
})

export const sendChatMessage = change<(input: OutgoingChatMessage) => { message: RecordOf<'ChatMessage'> }>()

/** A message that waits on a device still needs these files, though the server has nothing yet that names them. Refused if one is gone. */
export const keepUnsentFiles = change<(input: { keys: string[] }) => object>({ isDirect: true })

/** Sends a message at an instant to come. With `editId` it changes one that waits, unless its `revision` is outdated. */
export const scheduleMessage = change<
  (
    input: OfChannel<{
      /** Sent again with the same id, it is still one message. */
      requestId: string
      sendAt: string
      /** A colleague, by e-mail: it is sent as soon as they no longer focus, and at that instant at the latest. */
      afterFocusOf?: string
      editId?: string
      payload: Pick<
        OutgoingChatMessage,
        'bodyRich' | 'attachments' | 'parentMessageId' | 'replyToMessageId' | 'quoteText'
      > & { revision?: string }
    }>,
  ) => { message: RecordOf<'ScheduledMessage'> }
>({ cooldownMs: 0 })

/** Sends a message that waits, whatever its time, by the `requestId` that it was planned with. */
export const sendMessageNow = change<(input: OfChannel<{ requestId: string }>) => object>({ cooldownMs: 0 })

/** Takes back a message that waits for its time. */
export const cancelMessage = change<(input: { messageId: string }) => object>({ cooldownMs: 0 })

/** Changes the text of one's own message. */
export const updateChatMessage =
  change<(input: { messageId: string; bodyRich: string }) => { message: RecordOf<'ChatMessage'> }>()

/** Deletes a message with the replies to it: one's own for everyone, or any for oneself alone. */
export const deleteChatMessage = change<(input: { message_id: string; delete_scope: 'me' | 'everyone' }) => object>()

/** How many messages of the workspace's channels are older than so many days, but for those that are pinned. */
export const countOldMessages = read<(input: { days: number }) => { count: number }>({ staleIfError: false })

/** Keeps a message where everybody finds it, for all who read the conversation. */
export const pinChatMessage = change<(input: { messageId: string }) => { message: RecordOf<'ChatMessage'> }>()
export const unpinChatMessage = change<(input: { messageId: string }) => { message: RecordOf<'ChatMessage'> }>()

/** Votes in a poll, or takes the same vote back, or closes it. */
export const updateDecisionPoll = change<
  (input: { messageId: string; choice: number | null; close: boolean }) => { message: RecordOf<'ChatMessage'> }
>({ cooldownMs: 0 })

/** Of a message that the caller has written: who else may read it, and when they have seen it. */
export const getChatMessageInfo = read<(input: { messageId: string }) => { recipients: MessageRecipient[] }>()
export interface MessageRecipient {
  email: string
  seenAt?: string
  /** They had seen it by then. The moment itself is too long ago to be known. */
  seenBy?: string
  /** Left out where they saw it as soon as it arrived. */
  deliveredAt?: string
  deliveredBy?: string
}

/** Says a text in another language, if this server has a service that can. */
export const translateChatText = read<(input: { text: string; targetLanguage: Language }) => { translation: string }>({
  isAccountWide: true,
  staleIfError: false,
  ttlMs: 600_000,
})

/** Languages in which people are understood when they speak. */
export type SpokenLanguage = 'fa' | 'en'

/** Writes down what somebody says in a message, if this server has a service that can. It changes nothing there. */
export const transcribeVoiceNote = read<(input: { messageId: string; language: SpokenLanguage }) => { text: string }>({
  isDirect: true,
  staleIfError: false,
})

/** What a page says of itself. The pictures are small, and come with it. */
export interface LinkPreview {
  title?: string
  site_name?: string
  description?: string
  /** Stands beside the text. */
  image_url?: string
  /** Stands for the site, where there is no such picture. */
  icon_url?: string
}
export const getChatLinkPreview = read<(input: { url: string }) => { preview: LinkPreview | null }>({
  isAccountWide: true,
  ttlMs: 600_000,
})

/** Asks somebody who reads the conversation to see to a message, or nobody any more, or says whether it is done. */
export const assignChatMessage = change<
  (input: { messageId: string; assignedTo?: string | null; excerpt?: string; status?: 'open' | 'resolved' }) => {
    message: RecordOf<'ChatMessage'>
  }
>()

/** Reminds the caller of a message, or of the part of it that they have marked, at this instant instead of an earlier choice, or no more. */
export const remindOfMessage = change<
  (input: { message_id: string; remind_at: string | null; selected_text?: string }) => {
    reminder: RecordOf<'MessageReminder'> | null
  }
>({ cooldownMs: 0 })

/** Joins those who react to a message with this emoji, or takes that back. */
export const addChatReaction =
  change<(input: { messageId: string; emoji: string; isOn: boolean }) => { message: RecordOf<'ChatMessage'> }>()

/** Whether a message has arrived whose answer was lost. */
export const checkChatSend = read<(input: OfChannel<{ requestId: string }>) => { confirmed: boolean }>({
  isAccountWide: true,
  staleIfError: false,
})

export interface ChatSearchFilterSet {
  /** By e-mail. */
  sender?: string
  has?: 'file' | 'link' | 'voice'
  /** Two instants. */
  since?: string
  until?: string
}

/** Messages of a conversation and its threads that fit, the newest first. Without a word, all that pass the filters. */
export const searchChatMessages = read<
  (
    input: OfChannel<
      ChatSearchFilterSet & {
        query?: string
        /** Only counts how many there are on each day, as the calendars of this time zone show them. */
        calendarDays?: true
        timeZone?: string
        cursor?: string
      }
    >,
  ) => {
    messages: RecordOf<'ChatMessage'>[]
    days?: Record<string, number>
    hasMore: boolean
    nextCursor: string | null
  }
>({ isAccountWide: true, staleIfError: false })

/** How many others have read a conversation, or a thread in it, up to which number. */
export const getChatMessageReceipts = read<
  (input: OfChannel<{ parentMessageId?: string }>) => {
    /** By number, how many have read so far and no further. */
    seen: Record<number, number>
    recipientCount: number
  }
>({ isAccountWide: true, staleIfError: false })

/** The caller has read everything up to this message. It never goes back. */
export const updateChatReadState = change<
  (input: OfChannel<{ lastReadMessageId: string }>) => { state: RecordOf<'ChatReadState'> }
>({ cooldownMs: 0 })

/** This message, and all before it, has reached a device of the caller's who is not looking at it. */
export const acknowledgeChatMessageDelivery = change<(input: { messageId: string }) => object>({ cooldownMs: 0 })

/** The caller has had these messages before their eyes, in which they are mentioned. */
export const acknowledgeChatMentions = change<(input: OfChannel<{ messageIds: string[] }>) => { messageIds: string[] }>(
  {
    cooldownMs: 0,
  },
)

export const saveChatConversationPreference = change<
  (input: OfChannel<{ pinned?: boolean; archived?: boolean; read?: true; unread?: boolean }>) => {
    preference: RecordOf<'ChatReadState'>
  }
>({ cooldownMs: 0 })

/** The conversation with the person who has this address: there is only one, whoever begins it. */
export const createDM = change<(input: { userId: string }) => { channel: Conversation }>()

/** Somebody of any workspace who has exactly this @ID or address. */
export const findMessengerContact = read<
  (input: { identifier: string }) => { person: { name: string; email: string; avatar_url: string } | null }
>({ isAccountWide: true, staleIfError: false })

/** Tells somebody by e-mail who has no account yet that the caller wants to write to them. */
export const inviteMessengerContact = change<(input: { email: string }) => object>()

/** Whoever is written to by a stranger accepts it, and each of the two may end a conversation, and take that back. */
export const respondToMessageRequest = change<
  (input: OfChannel<{ action: 'accept' | 'block' | 'unblock' }>) => { channel: Conversation }
>({ cooldownMs: 0 })

export const openSavedMessages = change<(input: object) => { channel: Conversation }>()

export const createChatChannel = change<
  (input: {
    client_request_id?: string
    workspace_id: string
    type: 'GROUP'
    name: string
    isPrivate: boolean
    memberEmails?: string[]
    accessTeamIds?: string[]
    defaultNotificationMode?: NotificationMode
    /** The section that it is to stand in. */
    subjectId?: string
  }) => ChannelAnswer
>()

export const updateChatChannel = change<
  (
    input: OfChannel<{
      name?: string
      /** In a few words, what it is for. */
      topic?: string
      description?: string
      isPrivate?: boolean
      memberEmails?: string[]
      accessTeamIds?: string[]
    }>,
  ) => ChannelAnswer
>()

/** Makes a section of a channel, or a channel of a section, or puts a channel into a section. */
export const updateChatSubject = change<
  (
    input: OfChannel<{
      isSubject?: boolean
      subjectId?: string | null
      icon?: string
      iconBackgroundColor?: string | null
      /** A small picture as a data address. */
      channelPhoto?: string | null
    }>,
  ) => ChannelAnswer
>()

/** The @ID of the other person of a direct conversation, once both have agreed to it. */
export const getContactHandle = read<(input: OfChannel) => { handle: string | null }>()

/** Where mail goes that is to appear in a channel, if this server takes in any. */
export const getChatInboundAddress = change<(input: OfChannel) => { address: string | null; configured: boolean }>()

/** Deletes a channel with all its messages, for everybody. */
export const deleteChatChannel = change<(input: OfChannel) => object>()

/** Leaves a channel. */
export const unfollowChatChannel = change<(input: OfChannel) => object>()

/** A message with replies, in which the caller takes part. */
export interface ReplyThread {
  root: RecordOf<'ChatMessage'>
  /** The last ones, oldest first. */
  replies: RecordOf<'ChatMessage'>[]
  source_type: 'chat'
  channel: Pick<RecordOf<'ChatChannel'>, 'id' | 'name' | 'workspace_id'>
  is_unread: boolean
  unread_count: number
  first_unread_reply_id: string | null
  read_state: { last_read_at: string | null; force_unread: boolean }
}

/** The threads of one workspace, or with "@account" of all, the last answered first. */
export const getReplyThreads = read<
  (input: {
    workspace_id: string
    /** The threads come without their replies. */
    counts_only?: boolean
    /** How many of those come that have nothing unread. The others are always there. */
    limit?: number
  }) => { threads: ReplyThread[]; has_more: boolean; unread_count: number; unread_thread_count: number }
>({ isAccountWide: true })

export const markReplyThreadRead = change<
  (input: { source_type: 'chat'; root_message_id: string; lastReadMessageId?: string; unread?: boolean }) => {
    state: RecordOf<'ReplyReadState'>
  }
>({ cooldownMs: 0 })
