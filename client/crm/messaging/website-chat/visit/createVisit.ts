import { io } from 'socket.io-client'
import { callServer, CallError, sendFile } from '#client/crm/messaging/website-chat/visit/callServer.ts'
import type {
  ChatGateway,
  VisitorChat,
  VisitorFile,
  VisitorMessage,
} from '#common/crm/messaging/website-chat/functions.ts'

/** What the server does not have yet. */
export interface Outgoing {
  id: string
  body: string
  files: VisitorFile[]
  /** Nothing: it is on its way. */
  problem?: CallError
}

export interface Visit {
  messages: VisitorMessage[]
  outgoing: Outgoing[]
  hasMore: boolean
  /** Somebody has written, and goes on. */
  isBegun: boolean
  /** "ended": its time is over. "closed": nobody begins one now. */
  state: 'open' | 'ended' | 'closed'
}

/** What the browser keeps for this website, so that its next page goes on. */
interface Kept {
  token?: string
  /** The server knows it. */
  isBegun?: boolean
  unsent?: { id: string; body: string }[]
}

const WATCH_MS = 45_000
const AGAIN_MS = 5_000

const newToken = () =>
  btoa(String.fromCharCode(...crypto.getRandomValues(new Uint8Array(32))))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replaceAll('=', '')

/** A conversation as its visitor has it. Until they write, it asks the server for nothing. */
export function createVisit({ workspace, id: gateway_id, isOpen }: ChatGateway) {
  const place = `ririda-website-chat:${gateway_id}`
  const kept = read()
  let { token } = kept
  /** Stays for as long as the page is there. */
  const files = new Map<string, File[]>()
  const listeners = new Set<() => void>()
  let visit: Visit = {
    messages: [],
    outgoing: (kept.unsent ?? []).map(message => ({ ...message, files: [] })),
    hasMore: false,
    isBegun: !!kept.isBegun,
    state: isOpen || kept.isBegun ? 'open' : 'closed',
  }
  let grant: string | undefined
  let line: { close: () => void } | undefined

  function read(): Kept {
    try {
      return (JSON.parse(localStorage.getItem(place) ?? '{}') ?? {}) as Kept
    } catch {
      return {} // the browser keeps nothing for websites within others: the conversation ends with the page
    }
  }
  function update(patch: Partial<Visit>) {
    visit = { ...visit, ...patch }
    const unsent = visit.outgoing.map(({ id, body }) => ({ id, body })).filter(({ body }) => body)
    try {
      if (token || unsent.length)
        localStorage.setItem(place, JSON.stringify({ token, isBegun: visit.isBegun, unsent } satisfies Kept))
      else localStorage.removeItem(place)
    } catch {
      // The same.
    }
    for (const hear of listeners) hear()
  }

  const merge = (messages: VisitorMessage[]) =>
    [...new Map([...visit.messages, ...messages].map(message => [message.id, message])).values()].sort((one, other) =>
      one.created_date < other.created_date ? -1 : 1,
    )

  async function load(before?: string) {
    try {
      const chat = await callServer<VisitorChat>('readWebsiteChat', { token, before })
      const isFirst = !visit.messages.length
      const messages = merge(chat.messages)
      // One may have arrived though nobody has heard so.
      const outgoing = visit.outgoing.filter(each => !messages.some(({ message_id }) => message_id === each.id))
      update({ messages, outgoing, ...((before || isFirst) && { hasMore: chat.hasMore }) })
      confirm()
    } catch (error) {
      if (error instanceof CallError && error.status === 404) end()
    }
  }

  /** Colleagues see by it that their answers have arrived. */
  function confirm() {
    if (document.visibilityState !== 'visible') return
    const shown = visit.messages.flatMap(({ id, isNew }) => (isNew ? id : []))
    if (!shown.length) return
    update({ messages: visit.messages.map(message => ({ ...message, isNew: undefined })) })
    callServer('confirmWebsiteMessages', { token, message_ids: shown.slice(-50) }).catch(() => {})
  }

  function end() {
    line?.close()
    line = undefined
    token = undefined
    update({ state: 'ended', isBegun: false })
  }

  function connect() {
    if (line) return
    const socket = io('/website-chat', { transports: ['websocket', 'polling'] })
    const watch = () => void socket.emit('chat:watch', { token })
    socket.on('connect', () => {
      watch()
      void load()
    })
    socket.on('chat:news', () => void load())
    const timer = setInterval(watch, WATCH_MS)
    line = {
      close: () => {
        clearInterval(timer)
        socket.disconnect()
      },
    }
  }

  function add(body: string, attached: File[]) {
    const id = crypto.randomUUID()
    files.set(id, attached)
    const shown = attached.map(({ name, size }) => ({ name, size }))
    update({ outgoing: [...visit.outgoing, { id, body, files: shown }] })
  }

  let isSending = false
  /** One after the other, in the order in which they were written. */
  async function sendNext() {
    const next = visit.outgoing.find(({ problem }) => !problem) // what the server refuses keeps no other from going
    if (!next || isSending) return
    isSending = true
    const { id: message_id, body } = next
    try {
      const attached = files.get(message_id) ?? []
      let message: VisitorMessage
      if (visit.isBegun) {
        const sent = attached.length ? await sendFiles(attached) : undefined
        message = await callServer('writeToWebsiteChat', { token, message_id, body, files: sent })
      } else {
        token ??= newToken()
        update({}) // the browser knows it before the server does: nobody begins twice
        const text = body || attached.map(({ name }) => name).join(', ')
        message = await callServer('beginWebsiteChat', { workspace, gateway_id, token, message_id, body: text })
      }
      // Only whoever goes on in a conversation can send files.
      if (!visit.isBegun && attached.length) add('', attached)
      files.delete(message_id)
      const outgoing = visit.outgoing.filter(({ id }) => id !== message_id)
      update({ messages: merge([message]), outgoing, isBegun: true })
      connect()
    } catch (error) {
      const problem = error instanceof CallError ? error : new CallError()
      const isOver = problem.status === 404 && visit.isBegun
      if (isOver) end()
      if (problem.code === 'CRM_CHAT_CLOSED') update({ state: 'closed' })
      // Nobody has to press a button because a train went through a tunnel.
      if (!problem.status) setTimeout(retry, AGAIN_MS)
      update({ outgoing: visit.outgoing.map(each => (each.id === message_id ? { ...each, problem } : each)) })
    }
    isSending = false
    void sendNext()
  }

  async function sendFiles(attached: File[]) {
    grant ??= (await callServer<{ upload_grant: string }>('grantChatFiles', { token })).upload_grant
    const sent: string[] = []
    for (const file of attached) sent.push(await sendFile(file, grant))
    return sent
  }

  function retry() {
    update({ outgoing: visit.outgoing.map(message => ({ ...message, problem: undefined })) })
    void sendNext()
  }

  if (visit.isBegun) connect()
  if (visit.outgoing.length) void sendNext()
  document.addEventListener('visibilitychange', confirm)
  window.addEventListener('online', retry)

  return {
    subscribe: (hear: () => void) => {
      listeners.add(hear)
      return () => void listeners.delete(hear)
    },
    getSnapshot: () => visit,
    send: (body: string, attached: File[]) => {
      add(body, attached)
      void sendNext()
    },
    retry,
    loadOlder: () => load(visit.messages[0]?.created_date),
    /** After the last one has ended. What was not sent goes into the new one. */
    beginAnew: () => {
      grant = undefined
      update({ messages: [], hasMore: false, state: isOpen ? 'open' : 'closed' })
      retry()
    },
  }
}
