import { deflateRawSync, inflateRawSync } from 'node:zlib'
import type { Namespace, Server } from 'socket.io'
import { z } from 'zod'
import type { Rule } from '#server/core/access.ts'
import { admitSession } from '#server/core/admitSession.ts'
import type { Database } from '#server/core/database.ts'
import type { Door } from '#server/core/door.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

/** A browser at one of the channels, as the feature sees it that has opened the channel. */
export interface Connection {
  /** The same for as long as it is connected. */
  id: string
  email: string
  /** Where it stands: what is said there reaches it. */
  room: string | undefined
  /**
   * Stands there from now on, and nowhere else. Access may end, so it has to come again within a minute or so. `left` is
   * called once it stands there no more, also because the line was lost. `email` is who they are there, where a token of
   * the feature's own says so and not their session.
   */
  enter: (room: string, left?: () => void, email?: string) => void
  /** Tells all others who stand there, or in another room, or one of them by its id. */
  say: (event: string, words: object, to?: string, room?: string) => void
  /** Stores something in the name of whoever is there. */
  change: <Result>(work: (c: Changing) => Promise<Result>) => Promise<Result>
}

export interface LiveMessage {
  /** Such as "/chat-typing". */
  channel: string
  name: string
  input: z.ZodType
  /** Without any it is for those who stand in a room. */
  rules: Rule<unknown>[]
  handler: (input: unknown, connection: Connection) => unknown
}

/** What is said, and to whom. */
export interface Saying {
  channel: string
  room: string
  /** Only this connection hears it, if it stands there. */
  to?: string
  event: string
  words: object
  /** Who has said it need not hear it. */
  by?: string
  /** Whoever has this address hears it as the last thing there. */
  isLastTo?: string
}

const STAY_MS = 75_000
/** Nobody types faster than this, nor greets more people in a call. What comes beyond it is not heard. */
const MOST_A_SECOND = 50
/** PostgreSQL passes on no more than 8,000 bytes at once. */
const MOST_PLAIN = 7_900

const isForAnyone = ({ rules }: LiveMessage) => rules.length > 0 && rules.every(({ needs }) => needs === 'nothing')

const pack = (text: string) => deflateRawSync(text).toString('base64')
const unpack = (words: string) => inflateRawSync(Buffer.from(words, 'base64')).toString()

/**
 * Channels for what people only want to know at this moment, such as who is typing: nothing of it is stored. Whoever has a
 * session may connect, and anybody at all where a message is open to `anyone`. Each message has a schema and access rules, as
 * a function has, and reaches those at other server processes too.
 */
export function openLiveChannels(
  io: Server,
  database: Database,
  /** What a rule asks for: the person in the workspace that the message names, or in none. */
  enter: (
    token: string,
    workspace: string | undefined,
    work: (c: Parameters<Rule<unknown>['check']>[1]) => Promise<void>,
  ) => Promise<void>,
  change: Door['change'],
) {
  const channels = new Map<string, Map<string, LiveMessage>>()
  const admit = admitSession(database)
  /** By connection: who stands in its room, and how to take them out. */
  const standing = new Map<string, { email: () => string; leave: () => void }>()

  function deliver({ channel, room, to, event, words, by, isLastTo }: Saying) {
    const namespace = io.of(channel)
    const one = to && namespace.sockets.get(to)
    if (one && one.rooms.has(room)) one.emit(event, words)
    if (!to)
      namespace
        .to(room)
        .except(by ?? [])
        .emit(event, words)
    if (!isLastTo) return
    for (const id of namespace.adapter.rooms.get(room) ?? []) {
      const { email, leave } = standing.get(id) ?? {}
      if (email?.() === isLastTo) leave?.()
    }
  }
  const { notify } = database.listen('said', text => {
    if (text) deliver(JSON.parse(text.startsWith('{') ? text : unpack(text)) as Saying)
  })
  function say(saying: Saying) {
    deliver(saying)
    const text = JSON.stringify(saying)
    notify(Buffer.byteLength(text) > MOST_PLAIN ? pack(text) : text)
  }

  function open(channel: string, messages: Map<string, LiveMessage>) {
    const namespace: Namespace = io.of(channel)
    namespace.use((socket, next) => {
      const isOpen = !socket.handshake.auth.token && [...messages.values()].some(isForAnyone)
      return isOpen ? next() : admit(socket, next)
    })
    namespace.on('connection', socket => {
      const { token = '', account = '', email = '' } = socket.data as Partial<Record<string, string>>
      let end: NodeJS.Timeout | undefined
      let hasLeft: (() => void) | undefined
      let [second, heard] = [0, 0]
      const leave = () => {
        clearTimeout(end)
        if (!connection.room) return
        void socket.leave(connection.room)
        hasLeft?.()
        hasLeft = undefined
        connection.room = undefined
        connection.email = email
      }
      const connection: Connection = {
        id: socket.id,
        email,
        room: undefined,
        enter(room, left, who = email) {
          if (room !== connection.room) leave()
          connection.email = who
          clearTimeout(end)
          end = setTimeout(leave, STAY_MS).unref()
          if (room === connection.room) return
          connection.room = room
          hasLeft = left
          void socket.join(room)
        },
        change: work => change({ account, email: connection.email }, work),
        say: (event, words, to, room = connection.room) =>
          room && say({ channel, room, to, event, words, by: socket.id }),
      }
      standing.set(socket.id, { email: () => connection.email, leave })
      socket.on('disconnect', () => {
        leave()
        standing.delete(socket.id)
      })
      for (const [name, message] of messages)
        socket.on(name, async (given: unknown, answer: unknown) => {
          const now = Math.floor(performance.now() / 1000)
          heard = now === second ? heard + 1 : 1
          second = now
          // A browser may send anything, and an error that is caught nowhere would end this process.
          const ok = heard <= MOST_A_SECOND && (await hear(message, given, token, connection).catch(() => false))
          // They may not stand there any more, or have gone while the server let them in.
          if ((!ok && message.rules.length) || !socket.connected) leave()
          if (typeof answer === 'function') answer({ ok })
        })
    })
  }

  async function hear({ input, rules, handler }: LiveMessage, given: unknown, token: string, connection: Connection) {
    const accepted = input.safeParse(given)
    if (!accepted.success) throw wrongInput(z.prettifyError(accepted.error))
    const { workspaceId } = Object(accepted.data) as { workspaceId?: string }
    if (!rules.length && !connection.room) return false
    if (rules.some(({ needs }) => needs !== 'nothing'))
      await enter(token, workspaceId, async c => {
        for (const rule of rules) await rule.check(accepted.data, c)
      })
    await handler(accepted.data, connection)
    return true
  }

  return {
    say,
    /** Channels open with their first message. */
    register(message: LiveMessage) {
      const { channel, name } = message
      const messages = channels.get(channel) ?? new Map<string, LiveMessage>()
      messages.set(name, message)
      if (channels.has(channel)) return
      channels.set(channel, messages)
      open(channel, messages)
    },
  }
}
