import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { deviceStorage, type TextStorage } from '#client/core/session/deviceStorage.ts'

declare global {
  interface WindowEventMap {
    /** What waits in a conversation's outbox has changed in this tab. Of other tabs the browser's `storage` event tells. */
    'ririda:chat-outbox-changed': CustomEvent<{ key: string }>
  }
}

/**
 * - sending: on its way
 * - unknown: nobody knows whether the server has it
 * - failed: the server has refused it
 * - restricted: the person may not write there
 */
export type ChatOutboxState = 'sending' | 'unknown' | 'failed' | 'restricted'

/** What a message is sent with. */
export interface OutgoingMessage {
  client_request_id: string
  bodyRich?: string
  attachments?: { file_name?: string; name?: string }[]
  /** When it was written, in ms. Without it: now. */
  at?: number
}

/** A message that the server may not have yet, as the device keeps it. */
interface StoredSend<Send extends OutgoingMessage> {
  send: Omit<Send, 'attachments' | 'at'>
  fileNames: string[]
  /** When it was written, or the person last had it sent, in ms. */
  at: number
  state: ChatOutboxState
  /** Some of its files are still on their way, so it can not leave yet. */
  isGathering?: true
}

export interface ChatOutboxEntry<Send extends OutgoingMessage = OutgoingMessage> extends StoredSend<Send> {
  key: string
  /** Only this tab has it, and loses it when it closes. */
  temporary: boolean
  /** The files that came along. Only the tab that has sent them knows them. */
  attachments: NonNullable<Send['attachments']>
}

const prefixOf = (scope: string) => `${scope}:outgoing:`
export const chatOutboxKey = (scope: string, clientRequestId: string) => prefixOf(scope) + clientRequestId
const attachments = new Map<string, object[]>()

function read<Send extends OutgoingMessage>(key: string, storage: TextStorage): StoredSend<Send> | undefined {
  try {
    const entry = JSON.parse(storage.get(key) ?? 'null')
    if (entry?.send?.client_request_id && Array.isArray(entry.fileNames)) return entry
  } catch {
    // Nothing that could be sent.
  }
}

/** Keeps a message before it leaves, and answers its key. The scope is the key of the conversation's draft. */
export function recordChatOutboxSend<Send extends OutgoingMessage>(
  scope: string,
  { attachments: files = [], at, ...send }: Send,
  storage: TextStorage = deviceStorage,
) {
  if (!scope || !send.client_request_id) return ''
  const fileNames = files.map(({ file_name, name }) => file_name || name || '')
  attachments.set(chatOutboxKey(scope, send.client_request_id), files)
  return keep(scope, { send, fileNames, at }, storage)
}

/** The same before all of its files have arrived, with the names of all of them. */
export const recordChatOutboxGathering = (scope: string, { at, ...send }: OutgoingMessage, fileNames: string[]) =>
  keep(scope, { send, fileNames, at, isGathering: true }, deviceStorage)

function keep(
  scope: string,
  { at = Date.now(), ...entry }: Omit<StoredSend<OutgoingMessage>, 'at' | 'state'> & { at?: number },
  storage: TextStorage,
) {
  const key = chatOutboxKey(scope, entry.send.client_request_id)
  storage.set(key, JSON.stringify({ ...entry, at, state: 'sending' } satisfies StoredSend<OutgoingMessage>))
  dispatchAppEvent('ririda:chat-outbox-changed', { key })
  return key
}

/** The server has the message, or the person has thrown it away. With a state it stays, for the person to decide. */
export function settleChatOutboxEntry(
  key: string,
  state?: Exclude<ChatOutboxState, 'sending'>,
  storage: TextStorage = deviceStorage,
) {
  const entry = read(key, storage)
  if (state && !entry) return // another tab has settled it
  if (state) storage.set(key, JSON.stringify({ ...entry, state }))
  else {
    storage.remove(key)
    attachments.delete(key)
  }
  dispatchAppEvent('ririda:chat-outbox-changed', { key })
}

/** What was sent in a conversation and not confirmed yet, the oldest first. */
export function listChatOutbox<Send extends OutgoingMessage>(
  scope: string,
  storage: TextStorage = deviceStorage,
): ChatOutboxEntry<Send>[] {
  if (!scope) return []
  return storage
    .keys()
    .filter(key => key.startsWith(prefixOf(scope)))
    .flatMap(key => {
      const entry = read<Send>(key, storage)
      const files = (attachments.get(key) ?? []) as ChatOutboxEntry<Send>['attachments']
      return entry ? [{ ...entry, key, temporary: storage.isUnstored(key), attachments: files }] : []
    })
    .toSorted((one, other) => one.at - other.at)
}

/** Whether the device keeps a text until it is sent, also over a reload. */
export const isInOutbox = (scope: string, body: string) =>
  listChatOutbox(scope).some(({ send, temporary }) => !temporary && send.bodyRich === body)

// The messages themselves lie among the person's drafts, and go with them.
registerAccountCleanup(({ byChoice }) => {
  if (byChoice) attachments.clear()
})
