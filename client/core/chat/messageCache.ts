// What a conversation shows after each answer of the server. The messages are as the server tells them; whoever calls this
// keeps the lists.

/** A message, as far as its place among the others and its age go. Other fields are kept as they come. */
export interface CachedMessage {
  id: string
  created_date?: string | null
  created_at?: string | null
  updated_date?: string | null
  updated_at?: string | null
  edited_at?: string | null
  deleted_at?: string | null
  body_rich?: string | null
  parent_message_id?: string | null
  reply_to_message_id?: string | null
  message_type?: string | null
  assigned_status?: string | null
  is_pinned?: boolean | null
  pinned_by?: string | null
  pinned_at?: string | null
  /** By their sign, who has reacted with it. */
  reactions?: object | null
  attachments?: object[] | null
  /** Stands for a call, and is no message. */
  call_event?: unknown
  /** Only this page knows it yet. */
  optimistic?: unknown
}

/** What an answer tells beside its messages. */
export interface MessagePageMeta {
  hasMore?: boolean
  hasNewer?: boolean
  unreadCount?: number
  firstUnreadMessageId?: string | null
  lastReadMessageId?: string | null
  callRevision?: string | number | null
}

/** What this page knows of messages by itself: from its own changes, and from what it was told. By the message's id. */
export type LocalMessageChanges<Message extends CachedMessage> = Map<
  string,
  { action: string; message?: Partial<Message> | null }
>

const MOST_MESSAGES = 500

const idOf = (message: Partial<CachedMessage> | null | undefined) => String(message?.id ?? '').trim()
const instant = (text: string | null | undefined) => Date.parse(text ?? '') || 0

/** When it was written, in ms, or 0 if nobody knows. */
const messageTime = (message: Partial<CachedMessage>) => instant(message.created_date || message.created_at)

/** How recent a copy of a message is: of two copies, the one with the greater revision was made later. */
const messageRevision = (message: Partial<CachedMessage>) =>
  Math.max(
    messageTime(message),
    ...[message.updated_date, message.updated_at, message.edited_at, message.deleted_at].map(instant),
  )

const newest = <Message extends CachedMessage>(messages: Iterable<Message>, most: number) =>
  [...messages]
    .toSorted((one, other) => messageTime(one) - messageTime(other) || (idOf(one) < idOf(other) ? -1 : 1))
    .slice(-most)

/** The same record gives the same text, in whichever order its fields come. */
const inOneOrder = (value: unknown): string =>
  JSON.stringify(value ?? '', (_, inner) =>
    inner && typeof inner === 'object' && !Array.isArray(inner)
      ? Object.fromEntries(Object.entries(inner).toSorted(([one], [other]) => (one < other ? -1 : 1)))
      : inner,
  )

/** Two answers with the same fingerprint look the same on the screen. */
export function chatMessagesFingerprint(
  messages: Partial<CachedMessage>[] | null | undefined,
  meta: MessagePageMeta = {},
) {
  const tuples = (messages ?? []).map(message => [
    idOf(message),
    message.updated_date || message.updated_at || message.created_date || message.created_at || '',
    message.edited_at || message.deleted_at || '',
    message.body_rich ?? '',
    message.parent_message_id ?? '',
    message.reply_to_message_id ?? '',
    message.message_type ?? '',
    message.assigned_status ?? '',
    message.is_pinned === true,
    message.pinned_by ?? '',
    message.pinned_at ?? '',
    inOneOrder(message.reactions ?? {}),
    (message.attachments ?? []).map(inOneOrder),
  ])
  return JSON.stringify([
    tuples,
    !!meta.hasMore,
    !!meta.hasNewer,
    Number(meta.unreadCount) || 0,
    meta.firstUnreadMessageId ?? '',
    meta.lastReadMessageId ?? '',
    meta.callRevision ?? '',
  ])
}

/**
 * Puts an answer into what was known of a conversation. Older history stays, and what lies within the answer's time and is
 * missing from it is gone. With `replaceAll` only the answer counts.
 */
export function mergeChatMessageCache<Message extends CachedMessage>(
  cached: Message[] | null | undefined,
  fetched: Message[] | null | undefined,
  { maxMessages = MOST_MESSAGES, replaceAll = false } = {},
) {
  const isStored = (message: Message | null | undefined) =>
    !!idOf(message) && !message!.call_event && !message!.optimistic
  const answer = new Map((fetched ?? []).filter(isStored).map(message => [idOf(message), message]))
  const earliest = Math.min(...[...answer.values()].map(messageTime).filter(Boolean))
  const merged = new Map<string, Message>()
  for (const message of (cached ?? []).filter(isStored)) {
    const isOlder = !Number.isFinite(earliest) || messageTime(message) < earliest
    if (answer.has(idOf(message)) || (!replaceAll && isOlder)) merged.set(idOf(message), message)
  }
  for (const [id, message] of answer) {
    const known = merged.get(id)
    // What the page was told while the answer was on its way is newer than the answer.
    const isOutdated = !!known && messageRevision(known) > messageRevision(message)
    merged.set(id, isOutdated ? { ...message, ...known } : { ...known, ...message })
  }
  return newest(merged.values(), Number.isFinite(maxMessages) ? Math.max(1, Math.floor(maxMessages)) : MOST_MESSAGES)
}

/** Lays over a list what the page knows by itself. What the list holds already, or has something newer of, is forgotten. */
export function applyChatMessageChanges<Message extends CachedMessage>(
  messages: Message[] | null | undefined,
  changes: LocalMessageChanges<Message>,
) {
  const shown = new Map((messages ?? []).map(message => [idOf(message), message]))
  for (const [id, { action, message }] of changes) {
    if (action === 'deleted') {
      shown.delete(id)
      for (const [reply, { parent_message_id }] of shown)
        if (String(parent_message_id ?? '').trim() === id) shown.delete(reply)
      continue
    }
    if (!message || !idOf(message)) continue
    const listed = shown.get(id)
    const isStale =
      listed &&
      (chatMessagesFingerprint([listed]) === chatMessagesFingerprint([message]) ||
        messageRevision(listed) > messageRevision(message))
    if (isStale) changes.delete(id)
    else shown.set(id, { ...listed, ...message } as Message)
  }
  return newest(shown.values(), MOST_MESSAGES)
}
