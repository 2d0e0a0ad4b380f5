import { isAxiosError } from 'axios'
import { useSyncExternalStore } from 'react'
import { createDelivery, type KeptMessage, type WaitingMessage } from '#client/chat/shared/outgoing/createDelivery.ts'
import {
  type ChatOutboxState,
  listChatOutbox,
  recordChatOutboxSend,
  settleChatOutboxEntry,
} from '#client/core/chat/outbox.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { draftKey } from '#client/core/device/drafts.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'

function judge(error: unknown): Exclude<ChatOutboxState, 'sending'> {
  const status = isAxiosError(error) ? error.response?.status : undefined
  if (!status || status === 401 || status === 408 || status === 429 || status >= 500) return 'unknown'
  return status === 403 || status === 404 ? 'restricted' : 'failed'
}

interface Sort<Kept extends KeptMessage> {
  /** With this begin the keys of their drafts, and the names that the browser gives them. */
  kind: string
  /** The key of the draft of which the message was made: those of one place leave in their order. */
  scopeOf: (message: Omit<Kept, 'client_request_id'>) => string
  /** Sends one, and shows it in its place before it leaves the outbox. */
  send: (message: Kept) => Promise<unknown>
}

export type Outbox = ReturnType<typeof createOutbox>

/** Keeps what people write on the device until the server has it, also over a reload or a lost connection. */
export function createOutbox<Kept extends KeptMessage>({ kind, scopeOf, send }: Sort<Kept>) {
  /** What somebody else has left at this device waits until they are back. */
  const isOwn = (scope: string) => !!getAccountId() && scope.startsWith(`${draftKey(kind)}:`)
  const { deliver } = createDelivery<Kept>({
    list: scope => (isOwn(scope) ? listChatOutbox<Kept>(scope) : []),
    settle: settleChatOutboxEntry,
    judge,
    send,
  })

  /** Sends what was left behind, wherever it was written: by a reload, or by a lost connection. */
  function deliverAll() {
    const scopes = deviceStorage
      .keys()
      .filter(isOwn)
      .map(key => key.split(':outgoing:'))
    for (const scope of new Set(scopes.flatMap(([scope, id]) => (id ? scope! : [])))) void deliver(scope)
  }
  for (const name of ['online', 'ririda:realtime-connected'] as const) window.addEventListener(name, deliverAll)

  return {
    deliverAll,
    /** Shows a message at once, and sends it as soon as that is possible. */
    say(message: Omit<Kept, 'client_request_id'>) {
      const scope = scopeOf(message)
      recordChatOutboxSend(scope, { ...message, client_request_id: newClientRequestId(kind) } as Kept)
      void deliver(scope)
    },
    /** Sends a message that has failed once more. */
    sayAgain({ key, send }: WaitingMessage) {
      settleChatOutboxEntry(key, 'unknown')
      void deliver(scopeOf(send as unknown as Kept))
    },
  }
}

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

/** What the server may not have yet of what was written in a place. */
export const useWaitingMessages = (scope: string) => useSyncExternalStore(subscribe, () => readWaiting(scope))
