import { io, type Socket } from 'socket.io-client'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { askAgain, takeStandIns } from '#client/core/http/readThrough.ts'
import { apiBase } from '#client/core/http/resolveApiUrl.ts'
import { noteServer } from '#client/core/live/connection.ts'
import { raiseWhatAllHear } from '#client/core/live/crossTabRelay.ts'
import { startStopwatch } from '#client/core/live/startStopwatch.ts'
import { watchWorkspaceEvents } from '#client/core/live/watchWorkspaceEvents.ts'
import { accessTokenStore, getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import type { BrowserMessages, ServerMessages } from '#common/core/live.ts'

const RETRY_MS = 2_000

/** Some proxies break the connection off every few seconds: what takes longer than it stands would else never be answered. */
const STEADY_MS = 20_000

/** A little more, since what a screen reads first may be asked for before this begins. */
const MARGIN_MS = 1_000

/**
 * Announces in this page what the server tells of changes, from the instant on at which its screens began to read. Call it
 * when somebody has signed in, and its answer when the session ends.
 */
export function connectRealtime(sinceBeginning = startStopwatch(), connect = io) {
  let token = ''
  const socket: Socket<ServerMessages, BrowserMessages> = connect(new URL(apiBase, window.location.origin).origin, {
    transports: ['websocket'],
    reconnectionDelayMax: RETRY_MS,
    // Each attempt takes the token as it is then.
    auth: answer => answer({ token: (token = accessTokenStore.get()) }),
  })

  /** For each workspace the last position that this page heard of, or how long ago it began to read there. */
  const known = new Map<string, string | (() => number)>([[getActiveWorkspaceId(), sinceBeginning]])
  let watched = ''
  /** Something is shown that the device had from earlier, as the server could not be reached: what has happened since then is missing. */
  let isBehind = false
  // Taken also where that is known already: left there, it would have the page read everything once more at the next connection.
  const noteStandIns = () => void (isBehind = takeStandIns() || isBehind)
  const note = (position: string) => {
    if (watched) known.set(watched, position)
  }

  let wasLost = false
  let sinceConnected = () => Infinity
  // Before the watcher hears of it, which then says how much is known here.
  socket.on('connect', () => {
    noteServer(true)
    noteStandIns()
    if (wasLost && sinceConnected() > STEADY_MS) askAgain()
    sinceConnected = startStopwatch()
    // Whoever is in no workspace watches none, which would tell of it.
    if (wasLost && !getActiveWorkspaceId()) dispatchAppEvent('ririda:realtime-connected', { isComplete: false })
  })
  socket.on('disconnect', () => {
    wasLost = true
    noteServer(false)
  })

  const sayAccessChanged = (workspaceId: string) =>
    raiseWhatAllHear(() => dispatchAppEvent('workspace-access-changed', { workspaceId }))

  const watcher = watchWorkspaceEvents(socket, {
    getWorkspaceId: getActiveWorkspaceId,
    getSince(workspaceId) {
      if (isBehind) return
      const last = known.get(workspaceId)
      return typeof last === 'function' ? last() + MARGIN_MS : last
    },
    onAnswer(workspaceId, { position }) {
      watched = workspaceId
      isBehind = false
      if (position) note(position)
    },
    onRefused: sayAccessChanged,
    onReady: (_workspaceId, { isComplete = false }) =>
      raiseWhatAllHear(() => dispatchAppEvent('ririda:realtime-connected', { isComplete })),
  })

  socket.on('entities:changed', (notices, position) => {
    raiseWhatAllHear(() => {
      for (const { id, others = [], ...notice } of notices)
        for (const each of [id, ...others])
          dispatchAppEvent('ririda:entity-changed', { ...notice, id: each, record: null })
    })
    note(position)
  })
  socket.on('events:missed', position => {
    dispatchAppEvent('ririda:realtime-connected', { isComplete: false })
    note(position)
  })
  socket.on('service:changed', () => dispatchAppEvent('ririda:service-changed', null))
  socket.on('access:changed', (workspaceId, position) => {
    sayAccessChanged(workspaceId)
    note(position)
  })

  let retry: ReturnType<typeof setTimeout> | undefined
  socket.on('connect_error', ({ message }) => {
    wasLost = true
    // Some networks let only plain requests through. Where more is possible, this goes over to it.
    socket.io.opts.transports = ['polling', 'websocket']
    if (socket.active) return // it tries again by itself
    const isOver = message === 'SESSION_EXPIRED' || message === 'SESSION_DISABLED'
    if (!isOver) retry = setTimeout(watcher.recover, RETRY_MS)
    // A late refusal of an earlier session says nothing about this one.
    else if (token === accessTokenStore.get()) dispatchAppEvent('ririda:auth-expired', { code: message })
    else socket.connect()
  })

  const connections = new AbortController()
  const { signal } = connections
  window.addEventListener(
    'online',
    () => {
      noteStandIns()
      askAgain()
      watcher.recover()
    },
    { signal },
  )
  window.addEventListener(
    'active-workspace-changed',
    ({ detail: { workspaceId } }) => {
      watched = ''
      if (workspaceId && !known.has(workspaceId)) known.set(workspaceId, startStopwatch())
      watcher.watch()
    },
    { signal },
  )

  return () => {
    connections.abort()
    clearTimeout(retry)
    watcher.dispose()
    socket.disconnect()
    noteServer(true)
  }
}
