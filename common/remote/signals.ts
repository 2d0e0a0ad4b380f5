import type { PeerSignal } from '#common/calls/signals.ts'

// What the two browsers of a remote session tell each other by way of the server. Nothing of it is stored.

export const REMOTE_SIGNALS = '/remote'

/** `socketId` and `email` come from the server: nobody speaks in the name of somebody else. */
type From = { socketId: string; email: string }

export interface RemoteSignals {
  /** Somebody is there. `page` is another one after each start of the page. */
  'remote:here': (here: From & { page: string; isNew: boolean }) => void
  'remote:signal': (signal: From & PeerSignal) => void
}

/** Whoever has a session on their screen hears at once that it is another one now. */
export const WATCH_SESSION = 'remote:watch'
export const SESSION_CHANGED = 'remote:changed'
export const newsOf = (sessionId: string) => `news of ${sessionId}`

export interface RemoteSignalRequests {
  /** Comes again as long as they take part, or the server takes them for lost. */
  'remote:join': (place: { sessionId: string }, answer: (result: { ok: boolean }) => void) => void
  'remote:here': (here: { page: string; isNew: boolean; to?: string }) => void
  'remote:signal': (signal: PeerSignal & { to: string }) => void
}
