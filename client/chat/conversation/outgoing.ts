import { isAxiosError } from 'axios'
import { useSyncExternalStore } from 'react'
import { createOutgoing, type KeptMessage, type WaitingMessage } from '#client/chat/conversation/createOutgoing.ts'
import { sendChatMessage } from '#client/chat/data.ts'
import {
  type ChatOutboxState,
  listChatOutbox,
  recordChatOutboxSend,
  settleChatOutboxEntry,
} from '#client/core/chat/outbox.ts'
import { publishEntityChange } from '#client/core/data/changes.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { draftKey } from '#client/core/device/drafts.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'

const TIMEOUT_MS = 20_000

/** What somebody types in a conversation, or in a thread, and what waits there. */
export const conversationScope = (channelId: string, parentMessageId?: string) =>
  draftKey('chat', channelId, ...(parentMessageId ? [parentMessageId] : []))

function judge(error: unknown): Exclude<ChatOutboxState, 'sending'> {
  const status = isAxiosError(error) ? error.response?.status : undefined
  if (!status || status === 401 || status === 408 || status === 429 || status >= 500) return 'unknown'
  return status === 403 || status === 404 ? 'restricted' : 'failed'
}

/** What somebody else has left at this device waits until they are back. */
const isOwn = (scope: string) => !!getAccountId() && scope.startsWith(`${draftKey('chat')}:`)

const { deliver } = createOutgoing({
  list: scope => (isOwn(scope) ? listChatOutbox<KeptMessage>(scope) : []),
  settle: settleChatOutboxEntry,
  judge,
  async send({ files, ...outgoing }) {
    const { message } = await sendChatMessage({ ...outgoing, attachments: files, __timeoutMs: TIMEOUT_MS })
    // It stands in the conversation before it leaves the outbox.
    publishEntityChange('ChatMessage', 'created', message, 'confirmed', outgoing.client_request_id)
  },
})

/** Shows a message at once, and sends it as soon as that is possible. */
export function say(outgoing: Omit<KeptMessage, 'client_request_id'>) {
  const scope = conversationScope(outgoing.channelId, outgoing.parentMessageId)
  recordChatOutboxSend(scope, { ...outgoing, client_request_id: newClientRequestId('chat-message') })
  void deliver(scope)
}

/** Sends a message that has failed once more. */
export function sayAgain({ key, send }: WaitingMessage) {
  settleChatOutboxEntry(key, 'unknown')
  void deliver(conversationScope(send.channelId, send.parentMessageId))
}

export const takeBack = ({ key }: WaitingMessage) => settleChatOutboxEntry(key)

/** Sends what was left behind, in whichever conversation: by a reload, or by a lost connection. */
export function deliverAll() {
  const scopes = deviceStorage
    .keys()
    .filter(isOwn)
    .map(key => key.split(':outgoing:'))
  for (const scope of new Set(scopes.flatMap(([scope, id]) => (id ? scope! : [])))) void deliver(scope)
}

for (const name of ['online', 'ririda:realtime-connected'] as const) window.addEventListener(name, deliverAll)

const known = new Map<string, { text: string; waiting: WaitingMessage[] }>()

/** As long as nothing changes, it is the same list. */
function readWaiting(scope: string) {
  const waiting = listChatOutbox<KeptMessage>(scope)
  const text = JSON.stringify(waiting)
  const last = known.get(scope)
  if (last?.text === text) return last.waiting
  known.set(scope, { text, waiting })
  return waiting
}

function subscribe(listener: () => void) {
  const names = ['storage', 'ririda:chat-outbox-changed'] as const
  for (const name of names) window.addEventListener(name, listener)
  return () => names.forEach(name => window.removeEventListener(name, listener))
}

/** What the server may not have yet of a conversation. */
export const useWaitingMessages = (scope: string) => useSyncExternalStore(subscribe, () => readWaiting(scope))
