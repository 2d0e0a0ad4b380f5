import type { Socket } from 'socket.io-client'
import { createListeners } from '#client/core/createListeners.ts'
import type { ChatSignalRequests, ChatSignals, SignalPlace } from '#common/chat/signals.ts'

export type SignalSocket = Pick<
  Socket<ChatSignals, ChatSignalRequests>,
  'connected' | 'connect' | 'on' | 'emit' | 'timeout' | 'volatile'
>

interface TypingPresence extends SignalPlace {
  workspaceId?: string
  /** The person's own address: what they type on another device is not shown to them. */
  email: string
  /** Another person has read on. */
  onReceipt?: ChatSignals['receipts:changed']
  /** From here on nothing is missed. */
  onReady?: () => void
}

/** Whoever goes on typing says so again after this. */
const REFRESH_MS = 3_000
/** So long after the last key nobody is typing any more. */
const IDLE_MS = 5_000
/** Somebody who has not said so again has gone, or lost the connection. */
const STALE_MS = 8_000
const SWEEP_MS = 500
const RENEWAL_MS = 30_000
const RETRY_MS = 2_000
const ANSWER_MS = 5_000

const nobody: readonly string[] = []

/** Who is typing in a conversation or thread, as long as somebody has it open. */
export function createTypingPresence({ email, onReceipt, onReady, ...place }: TypingPresence) {
  const listeners = createListeners()
  /** By session, since the same person may type on two devices. */
  const typers = new Map<string, { email: string; at: number }>()
  let typing = nobody
  let socket: SignalSocket | undefined
  let generation = 0
  let isWatching = false
  let isTyping = false
  let typedAt = 0
  let saidAt = 0
  let retry: ReturnType<typeof setTimeout> | undefined

  const isHere = ({ channelId, threadId }: SignalPlace) => channelId === place.channelId && threadId === place.threadId

  function publish() {
    const emails = [...new Set([...typers.values()].map(typer => typer.email))].sort()
    if (emails.join() === typing.join()) return
    typing = emails
    listeners.tell()
  }
  function forgetAll() {
    isWatching = false
    typers.clear()
    publish()
  }

  function say() {
    saidAt = Date.now()
    // Late news of this kind are no news.
    if (isWatching) socket?.volatile.emit('typing:update', { typing: true })
  }
  function stop() {
    if (isTyping && isWatching) socket?.emit('typing:update', { typing: false })
    isTyping = false
  }

  function watch() {
    clearTimeout(retry)
    if (!socket?.connected) return void socket?.connect()
    const attempt = ++generation
    socket.timeout(ANSWER_MS).emit('typing:watch', place, (late, answer) => {
      if (attempt !== generation) return
      if (late || !answer?.ok) {
        forgetAll()
        retry = setTimeout(watch, RETRY_MS)
        return
      }
      if (!isWatching) onReady?.()
      isWatching = true
      if (isTyping) say()
    })
  }

  /** Listens and speaks over this connection, until the answer is called. */
  function open(connection: SignalSocket) {
    socket = connection
    socket.on('connect', watch)
    socket.on('disconnect', () => {
      generation++
      clearTimeout(retry)
      isTyping = false
      forgetAll()
    })
    socket.on('typing:changed', change => {
      const userEmail = change.userEmail.trim().toLowerCase()
      if (!isHere(change) || !userEmail || !change.sessionId || userEmail === email.toLowerCase()) return
      if (change.typing) typers.set(change.sessionId, { email: userEmail, at: Date.now() })
      else typers.delete(change.sessionId)
      publish()
    })
    socket.on('receipts:changed', change => {
      if (isHere(change) && change.userEmail !== email) onReceipt?.(change)
    })

    const sweep = setInterval(() => {
      const now = Date.now()
      if (isTyping && now - typedAt >= IDLE_MS) stop()
      else if (isTyping && now - saidAt >= REFRESH_MS) say()
      for (const [session, { at }] of typers) if (now - at >= STALE_MS) typers.delete(session)
      publish()
    }, SWEEP_MS)
    const renewal = setInterval(watch, RENEWAL_MS)
    const connections = new AbortController()
    const { signal } = connections
    const look = () => (document.hidden ? stop() : watch())
    document.addEventListener('visibilitychange', look, { signal })
    for (const name of ['focus', 'online']) window.addEventListener(name, watch, { signal })
    window.addEventListener('pagehide', stop, { signal })

    watch()

    return () => {
      stop()
      connections.abort()
      clearTimeout(retry)
      clearInterval(sweep)
      clearInterval(renewal)
      generation++
      socket = undefined
      forgetAll()
    }
  }

  return {
    open,
    subscribe: listeners.subscribe,
    /** The addresses of the others. */
    getSnapshot: () => typing,
    /** Call it with the text whenever that changes. An empty one is nothing that somebody types. */
    reportTyping: (text: string) => {
      if (!text.trim() || document.hidden) return stop()
      typedAt = Date.now()
      if (!isTyping || typedAt - saidAt >= REFRESH_MS) {
        isTyping = true
        say()
      }
    },
    stopTyping: stop,
  }
}
