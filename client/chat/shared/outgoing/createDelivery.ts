import type { ChatOutboxEntry, ChatOutboxState, OutgoingMessage } from '#client/core/chat/outbox.ts'
import type { StoredFile } from '#client/files/shared/storedFiles.ts'

/** A message or comment as the device keeps it. */
export interface KeptMessage extends OutgoingMessage {
  bodyRich: string
  /** The server has them already, so that only their names wait here, also over a reload. */
  files?: StoredFile[]
}
export type WaitingMessage<Kept extends KeptMessage = KeptMessage> = ChatOutboxEntry<Kept>

interface Post<Kept extends KeptMessage> {
  /** What waits in a conversation, the oldest first. */
  list: (scope: string) => WaitingMessage<Kept>[]
  settle: (key: string, state?: Exclude<ChatOutboxState, 'sending'>) => void
  send: (message: Kept) => Promise<unknown>
  /**
   * What a failure means for the message. "unknown": nobody knows whether it has arrived, so it is sent again. "broken": the
   * server stumbles over it, so it is sent again a few times.
   */
  judge: (error: unknown) => Exclude<ChatOutboxState, 'sending'> | 'broken'
  /** Tells the person that the server does not take it. */
  refuse: (message: Kept) => unknown
}

const RETRY_MS = 5_000
/** Then the person decides, and those behind it go on. */
const MOST_FAULTS = 5

/**
 * Sends what waits on the device, each conversation in the order in which it was written, until the server has all of it.
 * A message may be sent twice: it arrives once, because it keeps its id.
 */
export function createDelivery<Kept extends KeptMessage>({ list, settle, send, judge, refuse }: Post<Kept>) {
  const busy = new Set<string>()
  const retries = new Map<string, ReturnType<typeof setTimeout>>()
  const faults = new Map<string, number>()

  function decide(key: string, error: unknown) {
    const verdict = judge(error)
    if (verdict !== 'broken') return verdict
    const count = (faults.get(key) ?? 0) + 1
    faults.set(key, count)
    return count % MOST_FAULTS ? 'unknown' : 'failed'
  }

  async function deliver(scope: string) {
    clearTimeout(retries.get(scope))
    if (busy.has(scope)) return
    busy.add(scope)
    try {
      for (;;) {
        const next = list(scope).find(({ state }) => state === 'sending' || state === 'unknown')
        if (!next) return
        const { key, attachments } = next
        try {
          await send({ ...next.send, ...(attachments.length && { attachments }) } as Kept)
          settle(key)
        } catch (error) {
          const state = decide(key, error)
          settle(key, state)
          if (state !== 'unknown') {
            refuse(next.send as Kept)
            continue
          }
          retries.set(scope, setTimeout(deliver, RETRY_MS, scope)) // those behind it wait too
          return
        }
      }
    } finally {
      busy.delete(scope)
    }
  }
  return { deliver }
}
