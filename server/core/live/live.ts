import type { Server as HttpServer } from 'node:http'
import { setTimeout as pause } from 'node:timers/promises'
import { isDeepStrictEqual } from 'node:util'
import { Server, type Socket as AnySocket } from 'socket.io'
import { levels } from '#common/access/reach.ts'
import type { BrowserMessages, Notice, ServerMessages, Watch, WatchAnswer } from '#common/core/live.ts'
import type { Database } from '#server/core/database/database.ts'
import { Refusal } from '#server/core/errors.ts'
import { fewAtOnce, fewForEach } from '#server/core/jobs/fewAtOnce.ts'
import { inTurn } from '#server/core/jobs/inTurn.ts'
import type { Admit } from '#server/core/live/admitSession.ts'
import { audienceOf, type Change, followEvents, isNewPlace, mostChanges } from '#server/core/live/events.ts'
import { fewASecond } from '#server/core/live/fewASecond.ts'
import { countNamed } from '#server/core/live/joinAlike.ts'
import { openPresence } from '#server/core/live/presence.ts'
import { type Caller, holds, type Whereabouts } from '#server/core/reach/callers.ts'
import { findPartnerWorkspaces, only } from '#server/core/reach/people.ts'

interface News {
  change: Change
  /** Names of all who may have to hear of it. */
  audience: string[]
  /** What they hear who could read the record all along, who only now can, and who no longer can. */
  notices: Record<'known' | 'fresh' | 'gone', Notice>
}

/** Browsers that are told the same. */
interface Telling {
  notices: Notice[]
  position: string
  sockets: string[]
}

interface Watcher {
  token: string
  account: string
  /** Who watches, once that is known: in the workspace, and in those with which it shares something. */
  callers?: Caller[]
  /** All that is done for a socket waits for what was begun before, or a change could overtake the loss of a right. */
  last?: Promise<unknown>
  /** A browser that does not renew its watch is told nothing more: its session may have run out. */
  end?: NodeJS.Timeout
}

/** In bytes. What two browsers settle at the start of a call is by far the longest that any of them says. */
const LONGEST_MESSAGE = 100_000

type Socket = AnySocket<BrowserMessages, ServerMessages, object, Watcher>

/** Tells the browsers that watch a workspace what changes there, as far as the person before them may know. */
export function openLive(
  http: HttpServer,
  database: Database,
  admit: Admit,
  findCallers: (token: string, workspace: string) => Promise<Caller[]>,
  hear: (changes: Change[]) => void,
) {
  const io = new Server<BrowserMessages, ServerMessages, object, Watcher>(http, {
    serveClient: false,
    maxHttpBufferSize: LONGEST_MESSAGE,
  })
  const { sockets, adapter } = io.of('/')
  const presence = openPresence(database)
  // A change of access concerns everybody who watches: whoever calls meanwhile must not wait for all of them.
  const inLine = fewAtOnce(20)
  /** To find what a page has missed takes the database a while: whoever opens a hundred at once keeps those of nobody else waiting. */
  const fewOfOne = fewForEach(2)

  let gathered: Change[] = []
  const events = followEvents(database, changes => {
    hear(changes)
    gathered.push(...changes)
    void tellAll()
  })

  // With many browsers every telling takes its time. The longer, the more is gathered for the next one.
  const tellAll = inTurn(async () => {
    const start = performance.now()
    const changes = gathered
    gathered = []
    if (!changes.length) return
    const watching = new Set(audienceOf(changes).flatMap(name => [...(adapter.rooms.get(name) ?? [])]))
    if (!watching.size) return
    const position = events.position()
    const news = changes.map(toNews)
    for (const id of watching) {
      const socket = sockets.get(id)
      if (socket) void inOrder(socket, () => tell(socket, news, position))
    }
    await pause(0)
    const took = performance.now() - start
    if (took > 5) await pause(Math.min(4 * took, 250))
  })

  let tellings: Telling[] = []

  /** Most browsers hear the same, and to write that out takes longer than to send it: so it is done once for all of them. Who waits
   * for this can tell them something else after it. */
  async function send(socket: Socket, notices: Notice[], position: string) {
    if (!tellings.length)
      queueMicrotask(() => {
        for (const { notices, position, sockets } of tellings)
          io.to(sockets).emit('entities:changed', notices, position)
        tellings = []
      })
    const same = tellings.find(telling => telling.position === position && areSame(telling.notices, notices))
    if (same) same.sockets.push(socket.id)
    else tellings.push({ notices, position, sockets: [socket.id] })
  }

  io.use(admit)
  io.on('connection', socket => {
    const { account } = socket.data
    presence.enter(account)
    socket.on('disconnect', () => presence.leave(account))
    const isHeard = fewASecond(account)
    socket.on('events:watch', async (request, answer) => {
      // A browser may send anything, and an error that is caught nowhere would end this process.
      const result = isHeard() && (await fewOfOne(account, () => watch(socket, Object(request))).catch(() => undefined))
      if (typeof answer === 'function') answer(result || { ok: false })
    })
  })

  async function watch(socket: Socket, { workspaceId, since }: Watch): Promise<WatchAnswer> {
    const workspace = String(workspaceId)
    await events.ready()
    const partners = await findPartnerWorkspaces(database, workspace)
    // All that is told after this position waits until it is known who listens.
    follow(socket, ...ownRooms(socket, workspace), ...partners)
    const position = events.position()
    return inOrder(socket, async () => {
      const callers = await look(socket, workspace)
      if (!callers) return { ok: false }
      clearTimeout(socket.data.end)
      socket.data.end = setTimeout(stop, 180_000, socket).unref()
      const missed = since === undefined ? undefined : await events.missed(since, position, [...socket.rooms])
      // What the person could read back then is not known any more.
      const isComplete =
        !!missed && !missed.some(change => change.changesAccess && change.workspaceId && !isNewPlace(change))
      const notices = isComplete ? noticesFor(missed.map(toNews), callers, callers) : []
      if (notices.length) await send(socket, notices, position)
      return { ok: true, position, isComplete }
    })
  }

  /** Finds out what the person may do now. If that is nothing, they are told nothing any more. */
  async function look(socket: Socket, workspace: string) {
    try {
      const callers = await inLine(() => findCallers(socket.data.token, workspace))
      void socket.join(callers.map(caller => caller.workspace))
      return (socket.data.callers = callers)
    } catch (error) {
      stop(socket)
      // Who has only left this workspace stays connected. Others come back if their session lives.
      if (!(error instanceof Refusal && error.status === 403)) socket.conn.close()
    }
  }

  async function tell(socket: Socket, news: News[], position: string) {
    const { callers: earlier } = socket.data
    if (!earlier) return
    const { workspace } = earlier[0]!
    const heard = news.filter(({ audience }) => audience.some(name => socket.rooms.has(name)))
    const changes = heard.map(({ change }) => change)
    const mayDiffer = changes.some(({ changesAccess }) => changesAccess)
    const callers = mayDiffer ? await look(socket, workspace) : earlier
    if (!callers) return socket.emit('access:changed', workspace, position)
    const notices = noticesFor(heard, callers, earlier)
    const isTooMuch = countNamed(notices) > mostChanges
    if (notices.length && !isTooMuch) await send(socket, notices, position)
    if (isTooMuch || changes.some(({ changesAll }) => changesAll)) socket.emit('events:missed', position)
    if (!mayDiffer) return
    // What changes for others in a partner's workspace is no news here.
    const own = ownRooms(socket, workspace)
    const elsewhere = heard.flatMap(({ audience, change: { changesAccess, workspaceId } }) =>
      changesAccess && workspaceId && workspaceId !== workspace && audience.some(name => own.includes(name))
        ? workspaceId
        : [],
    )
    for (const id of new Set(elsewhere)) socket.emit('access:changed', id, position)
    if (areDifferent(earlier, callers, changes)) socket.emit('access:changed', workspace, position)
  }

  return {
    io: io as unknown as Server,
    announce: events.announce,
    catchUp: events.catchUp,
    tidy: events.tidy,
    close: async () => {
      io.engine.close()
      await presence.close()
      await events.close()
    },
  }
}

function inOrder<Result>({ data }: Socket, work: () => Promise<Result>) {
  const result = Promise.resolve(data.last).then(work)
  data.last = result.catch(() => {})
  return result
}

function follow(socket: Socket, ...names: string[]) {
  for (const room of socket.rooms) if (room !== socket.id && !names.includes(room)) void socket.leave(room)
  void socket.join(names)
}

/** What concerns the workspace, or this person wherever they are. */
const ownRooms = ({ data: { account } }: Socket, workspace: string) => [workspace, account, only(account)]

function stop(socket: Socket) {
  follow(socket)
  socket.data.callers = undefined
}

const areSame = (some: Notice[], others: Notice[]) =>
  some.length === others.length && some.every((notice, at) => notice === others[at])

function toNews(change: Change): News {
  const { entity, action, id, others, revision, workspaceId, mutationId, within, before } = change
  const notice = { entity, action, id, others, revision, workspaceId, mutationId }
  return {
    change,
    audience: audienceOf([change]),
    notices: {
      known: { within: join(within, before.within), ...notice },
      fresh: { within, ...notice },
      gone: { within: before.within, ...notice, action: 'deleted', isClosed: action !== 'deleted' },
    },
  }
}

const levelOn = (where: Whereabouts, callers: Caller[]) =>
  levels.findLast(level => callers.some(caller => holds(caller, where, level)))

/** Whoever could read a record before, and no longer can, hears only that it is gone. */
const noticesFor = (news: News[], callers: Caller[], earlier: Caller[]): Notice[] =>
  news.flatMap(({ change, notices: { known, fresh, gone } }) => {
    const knewIt = earlier.some(caller => holds(caller, change.before, change.read))
    const knowsIt = callers.some(caller => holds(caller, change, change.read))
    if (!knewIt && !knowsIt) return []
    if (change.isOnlyReached && levelOn(change.before, earlier) === levelOn(change, callers)) return []
    const notice = knowsIt ? (knewIt ? known : fresh) : gone
    // What a partner shares stands among the records of this workspace.
    const isShared = [...callers, ...earlier].some(({ workspace, isPartner }) => isPartner && workspace === change.home)
    return isShared && change.home !== callers[0]!.workspace ? { ...notice, workspaceId: null } : notice
  })

/** What a record lies in, and has lain in. */
function join(now: Notice['within'], before: Notice['within']) {
  if (!now || !before || isDeepStrictEqual(now, before)) return now && before
  return Object.fromEntries(Object.entries(now).map(([field, ids]) => [field, [...ids, ...(before[field] ?? [])]]))
}

function areDifferent(earlier: Caller[], callers: Caller[], changes: Change[]) {
  const before = new Map(earlier.map(caller => [caller.workspace, caller]))
  const isSame = (caller: Caller) => {
    const known = before.get(caller.workspace)
    return !!known && !isDifferent(known, caller, changes)
  }
  return earlier.length !== callers.length || !callers.every(isSame)
}

/** Whether somebody may now see or do something else. */
function isDifferent(earlier: Caller, caller: Caller, changes: Change[]) {
  if (earlier === caller) return false
  const { reach, around } = caller
  const own = ({ email, principals, standing, isOwner, permissions }: Caller) => [
    email,
    principals,
    standing,
    isOwner,
    permissions,
  ]
  if (!isDeepStrictEqual(own(earlier), own(caller))) return true
  const added = new Set(changes.flatMap(change => (isNewPlace(change) ? change.id : [])))
  for (const id of around.keys()) {
    if (added.has(id)) continue
    // What has just become a place, such as a private view, was reached like the place around it.
    let before: string | null | undefined = id
    while (before && !earlier.around.has(before)) before = around.get(before)
    if (reach.get(id) !== earlier.reach.get(before ?? '')) return true
  }
  for (const id of earlier.reach.keys()) if (!around.has(id)) return true
  return false
}
