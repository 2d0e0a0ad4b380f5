import type { IncomingMessage } from 'node:http'
import { deflateRawSync, inflateRawSync } from 'node:zlib'
import type { Namespace, Server } from 'socket.io'
import { z } from 'zod'
import { SHUT_OUT } from '#common/core/live.ts'
import type { Rule } from '#server/core/access.ts'
import type { Database } from '#server/core/database/database.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { accept } from '#server/core/inputs.ts'
import { fewAtOnce } from '#server/core/jobs/fewAtOnce.ts'
import type { Admit } from '#server/core/live/admitSession.ts'
import { countInSecond } from '#server/core/live/countInSecond.ts'
import { audienceOf, type Change, isNewPlace } from '#server/core/live/events.ts'
import { fewASecond } from '#server/core/live/fewASecond.ts'
import { only } from '#server/core/reach/people.ts'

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

/** Somebody who stands in a room, and how to take them out. */
interface Stander {
  email: () => string
  leave: () => void
  /** The same for somebody who may not stand there any more. Their browser hears nothing else of it. */
  shutOut: () => void
  account: string
  token: string
  /** With which they have connected. */
  request: IncomingMessage
  /** In which workspace they were let in, if in one, and whether they still would be. */
  entry?: { workspace: string; check: () => Promise<void> }
  isToBeChecked?: boolean
}

const STAY_MS = 75_000
/** In one room: the tabs and devices of somebody, and those of their connections that are lost and not yet missed. */
const MOST_PAGES = 20
/** So many others hear in a second what one person says: in a call of thirty, each of them may say thirty things to all. */
const MOST_REACHED = 1_000
/** A class without accounts may share one network, and come into a call together. */
const MOST_REACHED_BY_NETWORK = 10_000
/** So many rooms a page may ask for before it is let into the first one. */
const MOST_ASKED = 20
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
  admit: Admit,
  networkOf: (request: IncomingMessage) => string,
  /** What a rule asks for: the person in the workspace that the message names, or in none, or nobody at all. */
  enter: (
    place: Pick<Stander, 'token' | 'request'> & { workspace?: string; isForAnyone: boolean },
    work: (c: Parameters<Rule<unknown>['check']>[1]) => Promise<void>,
  ) => Promise<void>,
  /** Stores something in the name of whoever is there, when it is their turn. */
  change: <Result>(
    who: Pick<Stander, 'account' | 'request'> & { email: string },
    work: (c: Changing) => Promise<Result>,
  ) => Promise<Result>,
) {
  const channels = new Map<string, Map<string, LiveMessage>>()
  /** By connection. */
  const standing = new Map<string, Stander>()
  const inLine = fewAtOnce(10)
  const reach = countInSecond()
  /** How often somebody may have lost access: also while the server lets somebody in. */
  let losses = 0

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
    const membersOf = (room: string) => namespace.adapter.rooms.get(room) ?? new Set<string>()
    namespace.use((socket, next) => {
      const isOpen = !socket.handshake.auth.token && [...messages.values()].some(isForAnyone)
      return isOpen ? next() : admit(socket, next)
    })
    namespace.on('connection', socket => {
      const { token = '', account = '', email = '' } = socket.data as Partial<Record<string, string>>
      let end: NodeJS.Timeout | undefined
      let hasLeft: (() => void) | undefined
      /** How many of its messages are not answered yet. */
      let asked = 0
      const isHeard = fewASecond(account || socket.id)
      const { request } = socket
      // Who types where thousands read can still talk elsewhere.
      const speaker = `${channel} ${account || networkOf(request)}`
      const mostReached = account ? MOST_REACHED : MOST_REACHED_BY_NETWORK
      const leave = () => {
        clearTimeout(end)
        stander.entry = undefined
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
          // The oldest gives way: it may be a line that is lost.
          const pages = [...membersOf(room)].filter(id => standing.get(id)?.email() === who)
          if (pages.length > MOST_PAGES) standing.get(pages[0]!)!.leave()
        },
        change: work => change({ account, email: connection.email, request }, work),
        say(event, words, to, room = connection.room) {
          if (!room) return
          if (!to) reach(speaker, membersOf(room).size)
          say({ channel, room, to, event, words, by: socket.id })
        },
      }
      const shutOut = () => {
        leave()
        socket.emit(SHUT_OUT)
      }
      const stander: Stander = { email: () => connection.email, leave, shutOut, account, token, request }
      standing.set(socket.id, stander)
      socket.on('disconnect', () => {
        leave()
        standing.delete(socket.id)
      })
      for (const [name, message] of messages)
        socket.on(name, async (given: unknown, answer: unknown) => {
          // A browser may send anything, and an error that is caught nowhere would end this process.
          const isTooMuch = message.rules.length ? asked >= MOST_ASKED : reach(speaker, 0) >= mostReached
          asked++
          const ok = isHeard() && !isTooMuch && (await hear(message, given, connection, stander).catch(() => false))
          asked--
          // They may not stand there any more, or have gone while the server let them in.
          if ((!ok && message.rules.length) || !socket.connected) leave()
          if (typeof answer === 'function') answer({ ok })
        })
    })
  }

  async function hear(
    { input, rules, handler }: LiveMessage,
    given: unknown,
    connection: Connection,
    stander: Stander,
  ) {
    const accepted = accept(input, given)
    const { workspaceId } = Object(accepted) as { workspaceId?: string }
    if (!rules.length && !connection.room) return false
    if (!workspaceId && rules.some(({ needs }) => needs === 'workspace')) throw forbidden()
    const isForAnyone = rules.every(({ needs }) => needs === 'nothing')
    const check = () =>
      enter({ ...stander, workspace: workspaceId, isForAnyone }, async c => {
        for (const rule of rules) await rule.check(accepted, c)
      })
    const before = losses
    if (rules.length) await check()
    await handler(accepted, connection)
    if (isForAnyone || !connection.room) return true
    stander.entry = { workspace: workspaceId ?? '', check }
    if (losses !== before) await check()
    return true
  }

  return {
    say,
    /** Whoever has just lost the right to stand in a room, or their session, hears nothing more there. */
    recheck(changes: Change[]) {
      const losing = changes.filter(change => change.changesAccess && !isNewPlace(change))
      if (!losing.length) return
      losses++
      const concerned = new Set(audienceOf(losing))
      for (const stander of standing.values()) {
        const { entry, account } = stander
        const names = [entry?.workspace ?? '', account, only(account)]
        if (!entry || stander.isToBeChecked || !names.some(name => concerned.has(name))) continue
        stander.isToBeChecked = true
        void inLine(async () => {
          stander.isToBeChecked = false
          const { entry } = stander
          await entry?.check().catch(() => stander.entry === entry && stander.shutOut())
        })
      }
    },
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
