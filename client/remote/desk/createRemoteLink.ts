import { createPeer, type Peer, type Tracks } from '#client/calls/shared/createPeer.ts'
import { followIceServers } from '#client/calls/shared/followIceServers.ts'
import { takeLiveChannel } from '#client/core/live/takeLiveChannel.ts'
import { getIceServers } from '#client/remote/data.ts'
import { SHUT_OUT } from '#common/core/live.ts'
import { REMOTE_SIGNALS, type RemoteSignalRequests, type RemoteSignals } from '#common/remote/signals.ts'

interface LinkOptions {
  sessionId: string
  /** The person at this device. */
  email: string
  isHost: boolean
  /** What this device sends. */
  tracks: () => Tracks
  /** The line stands, is gone, or something else comes over it. */
  onChange: () => void
  onWords: (words: object) => void
  /** The server does not let them in. Unless this closes the link, it asks again. */
  onRefused: () => Promise<void>
  /** The person has opened the session elsewhere. */
  onReplaced: () => void
}

interface Other {
  /** Missing until they have said where they are. */
  page?: string
  socketId: string
  peer: Peer
  channel: RTCDataChannel
}

const JOIN_AGAIN_MS = 20_000
const REFUSED_MS = 2_000

/** Ties the two browsers of a session together: one shows its screen, and words go both ways. The host alone makes offers. */
export function createRemoteLink(options: LinkOptions) {
  const { sessionId, email: me, isHost, tracks, onChange, onWords, onRefused, onReplaced } = options
  const page = crypto.randomUUID()
  const { socket, giveBack } = takeLiveChannel(REMOTE_SIGNALS)
  let iceServers: RTCIceServer[] = []
  let other: Other | undefined
  let hasJoined = false
  let isClosed = false
  let joining: ReturnType<typeof setTimeout> | undefined

  const send = <Name extends keyof RemoteSignalRequests>(
    name: Name,
    ...words: Parameters<RemoteSignalRequests[Name]>
  ) => void socket.emit(name, ...words)

  function link(socketId: string, theirs?: string, after?: Peer) {
    other?.peer.close()
    const peer = createPeer({
      isOffering: isHost,
      iceServers,
      after,
      tracks,
      send: signal => send('remote:signal', { ...signal, to: next.socketId }),
      hear: onChange,
      giveUp: () => other === next && link(next.socketId, next.page, peer),
    })
    const channel = peer.pc.createDataChannel('ririda-remote-control', { negotiated: true, id: 0 })
    for (const event of ['open', 'close']) channel.addEventListener(event, onChange)
    channel.addEventListener('message', ({ data }) => {
      if (other === next) onWords(JSON.parse(String(data)) as object)
    })
    const next: Other = { page: theirs, socketId, peer, channel }
    other = next
    onChange()
    return next
  }

  const heard: RemoteSignals = {
    'remote:here'({ socketId, email, page: theirs, isNew }) {
      if (email === me) {
        if (isNew && theirs !== page) onReplaced()
        return
      }
      const isSame = other && (!other.page || other.page === theirs)
      const known = isSame ? other! : link(socketId, theirs)
      Object.assign(known, { socketId, page: theirs })
      if (!isNew) return
      send('remote:here', { page, isNew: false, to: socketId })
      if (isSame && !known.peer.isConnected()) known.peer.restart()
    },
    'remote:signal'({ socketId, email, ...signal }) {
      if (email === me) return
      const known = other && !other.peer.isOutdatedBy(signal) ? other : link(socketId, undefined, other?.peer)
      known.socketId = socketId
      known.peer.take(signal)
    },
  }

  async function join() {
    clearTimeout(joining)
    const answer = await (
      socket.timeout(10_000).emitWithAck('remote:join', { sessionId }) as Promise<{ ok: boolean }>
    ).catch(() => undefined)
    if (isClosed || !socket.connected) return
    if (answer && !answer.ok) {
      // It may only have failed once. Whoever is back is new to the other.
      hasJoined = false
      await onRefused()
      clearTimeout(joining) // the line may have come back meanwhile
      if (!isClosed) joining = setTimeout(() => void join(), REFUSED_MS)
      return
    }
    if (answer) send('remote:here', { page, isNew: !hasJoined })
    hasJoined ||= !!answer
    joining = setTimeout(() => void join(), answer ? JOIN_AGAIN_MS : 1_000)
  }
  function open() {
    for (const [name, listener] of Object.entries(heard)) socket.on(name, listener as () => void)
    socket.on('connect', () => void join())
    socket.on(SHUT_OUT, () => void join())
    socket.on('disconnect', () => (hasJoined = false))
    if (socket.connected) void join()
    else socket.connect()
  }
  const ice = followIceServers(
    () => getIceServers({}),
    next => {
      iceServers = next
      other?.peer.setIceServers(iceServers)
    },
  )
  void ice.isReady.then(() => {
    if (!isClosed) open()
  })

  return {
    isConnected: () => !!other && other.peer.isConnected() && other.channel.readyState === 'open',
    trackOf: (kind: 'audio' | 'screen') => other?.peer.trackOf(kind) ?? null,
    /** Sends what is shown now. */
    sync: () => void other?.peer.sync(),
    say(words: object) {
      if (other?.channel.readyState === 'open') other.channel.send(JSON.stringify(words))
    },
    close() {
      isClosed = true
      clearTimeout(joining)
      ice.close()
      other?.peer.close()
      giveBack()
    },
  }
}
