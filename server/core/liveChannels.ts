import type { Namespace, Server } from 'socket.io'
import { z } from 'zod'
import type { Rule } from '#server/core/access.ts'
import { admitSession } from '#server/core/admitSession.ts'
import type { Database } from '#server/core/database.ts'
import { wrongInput } from '#server/core/errors.ts'

/** A browser at one of the channels, as the feature sees it that has opened the channel. */
export interface Connection {
  /** The same for as long as it is connected. */
  id: string
  email: string
  /** Where it stands: what is said there reaches it. */
  room: string | undefined
  /** Stands there from now on, and nowhere else. Access may end, so it has to come again within a minute or so. */
  enter: (room: string) => void
  /** Tells all others who stand there. */
  say: (event: string, words: object) => void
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
  event: string
  words: object
  /** Who has said it need not hear it. */
  by?: string
}

const STAY_MS = 75_000
/** Nobody types faster than this. What comes beyond it is not heard. */
const MOST_A_SECOND = 20

/**
 * Channels for what people only want to know at this moment, such as who is typing: nothing of it is stored. Whoever has a
 * session may connect. Each message has a schema and access rules, as a function has, and reaches those at other server
 * processes too.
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
) {
  const channels = new Map<string, Map<string, LiveMessage>>()

  const deliver = ({ channel, room, event, words, by }: Saying) =>
    io
      .of(channel)
      .to(room)
      .except(by ?? [])
      .emit(event, words)
  const { notify } = database.listen('said', text => {
    if (text) deliver(JSON.parse(text) as Saying)
  })
  function say(saying: Saying) {
    deliver(saying)
    notify(JSON.stringify(saying))
  }

  function open(channel: string, messages: Map<string, LiveMessage>) {
    const namespace: Namespace = io.of(channel)
    namespace.use(admitSession(database))
    namespace.on('connection', socket => {
      const { token, email } = socket.data as { token: string; email: string }
      let end: NodeJS.Timeout | undefined
      let [second, heard] = [0, 0]
      const leave = () => {
        if (connection.room) void socket.leave(connection.room)
        connection.room = undefined
      }
      const connection: Connection = {
        id: socket.id,
        email,
        room: undefined,
        enter(room) {
          clearTimeout(end)
          end = setTimeout(leave, STAY_MS).unref()
          if (room === connection.room) return
          leave()
          connection.room = room
          void socket.join(room)
        },
        say: (event, words) => connection.room && say({ channel, room: connection.room, event, words, by: socket.id }),
      }
      socket.on('disconnect', () => clearTimeout(end))
      for (const [name, message] of messages)
        socket.on(name, async (given: unknown, answer: unknown) => {
          const now = Math.floor(performance.now() / 1000)
          heard = now === second ? heard + 1 : 1
          second = now
          // A browser may send anything, and an error that is caught nowhere would end this process.
          const ok = heard <= MOST_A_SECOND && (await hear(message, given, token, connection).catch(() => false))
          if (!ok && message.rules.length) leave() // they may not stand there any more
          if (typeof answer === 'function') answer({ ok })
        })
    })
  }

  async function hear({ input, rules, handler }: LiveMessage, given: unknown, token: string, connection: Connection) {
    const accepted = input.safeParse(given)
    if (!accepted.success) throw wrongInput(z.prettifyError(accepted.error))
    const { workspaceId } = Object(accepted.data) as { workspaceId?: string }
    if (!rules.length && !connection.room) return false
    if (rules.length)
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
