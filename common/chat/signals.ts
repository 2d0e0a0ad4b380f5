// What those hear at once who have the same conversation or thread open. Nothing of it is stored.

export const CHAT_SIGNALS = '/chat-typing'

/** A conversation, or with `threadId` the thread under one of its messages. */
export interface SignalPlace {
  channelId: string
  threadId: string
}

export interface ChatSignals {
  'typing:changed': (change: SignalPlace & { userEmail: string; sessionId: string; typing: boolean }) => void
  /** Somebody had seen everything up to `from`, and now has up to `to`. */
  'receipts:changed': (change: SignalPlace & { userEmail: string; from: number; to: number }) => void
}

export interface ChatSignalRequests {
  'typing:watch': (place: SignalPlace & { workspaceId?: string }, answer: (result: { ok: boolean }) => void) => void
  'typing:update': (state: { typing: boolean }) => void
}
