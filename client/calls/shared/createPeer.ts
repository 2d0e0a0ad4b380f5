import { applyReceiverLatencyTarget } from '#client/calls/media/senders.ts'
import type { PeerSignal } from '#common/calls/signals.ts'

export const MEDIA_KINDS = ['audio', 'camera', 'screen'] as const
export type MediaKind = (typeof MEDIA_KINDS)[number]
export type Tracks = Record<MediaKind, MediaStreamTrack | null>

interface PeerOptions {
  /** Of the two, one alone makes offers: so these never meet half-way. */
  isOffering: boolean
  iceServers: RTCIceServer[]
  /** The connection to the same browser that has led nowhere. */
  after?: { getFailures: () => number }
  /** What is sent right now. */
  tracks: () => Tracks
  send: (signal: PeerSignal) => void
  /** The state of the connection, or what comes over it, is another one. */
  hear: () => void
  /** It does not come about, or is lost for good. */
  giveUp: () => void
}

const PATIENCE_MS = 15_000
const PAUSES_MS = [3_000, 6_000, 12_000]
const GATHER_MS = 50

const isTcpRelay = (url: string) =>
  /^turns?:/i.test(url) && (/[?&]transport=tcp\b/i.test(url) || (/^turns:/i.test(url) && !/transport=udp/i.test(url)))

/** After a way that has led nowhere, the next two connections go by relays over TCP alone, where there are any. */
function configure(iceServers: RTCIceServer[], failures: number): RTCConfiguration {
  const relays = iceServers.flatMap(server => {
    const urls = [server.urls].flat().filter(isTcpRelay)
    return urls.length ? { ...server, urls } : []
  })
  return failures % 3 && relays.length ? { iceServers: relays, iceTransportPolicy: 'relay' } : { iceServers }
}

/**
 * A connection to one other browser. It has three lines from the start, for voice, camera and screen: whatever is switched on
 * or off later needs no new agreement.
 */
export function createPeer({ isOffering, iceServers, after, tracks, send, hear, giveUp }: PeerOptions) {
  const transportId = crypto.randomUUID()
  /** How many in a row have led nowhere. */
  let failures = after ? after.getFailures() + 1 : 0
  const pc = new RTCPeerConnection(configure(iceServers, failures))
  let remoteTransportId: string | undefined
  let isClosed = false
  let attempts = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  /** Theirs, which have overtaken the description that they belong to. */
  let early: RTCIceCandidateInit[] = []
  let gathered: RTCIceCandidateInit[] = []

  let last = Promise.resolve()
  const inOrder = (work: () => Promise<unknown>) =>
    (last = last.then(async () => {
      try {
        if (!isClosed) await work()
      } catch (error) {
        // A connection that was closed meanwhile refuses everything. Any other will be tried again.
        if (!isClosed) console.warn('A step towards a connection has failed:', error)
      }
    }))
  const say = (type: PeerSignal['type'], payload?: object) =>
    send({ type, payload, transportId, targetTransportId: remoteTransportId })
  const lineOf = (kind: MediaKind) => pc.getTransceivers()[MEDIA_KINDS.indexOf(kind)]
  const isConnected = () => pc.connectionState === 'connected'

  const sync = () =>
    Promise.all(
      MEDIA_KINDS.map(async kind => {
        const sender = lineOf(kind)?.sender
        const track = tracks()[kind]
        if (sender && sender.track !== track) await sender.replaceTrack(track)
      }),
    )

  const sayOffer = () => say('offer', pc.localDescription!.toJSON() as object)
  async function makeOffer(options?: RTCOfferOptions) {
    if (pc.signalingState === 'have-local-offer') await pc.setLocalDescription({ type: 'rollback' })
    if (pc.signalingState !== 'stable') return
    await sync()
    await pc.setLocalDescription(await pc.createOffer(options))
    sayOffer()
  }
  const offer = (options?: RTCOfferOptions) => inOrder(() => makeOffer(options))
  const restart = () => (isOffering ? offer({ iceRestart: true }) : say('restart-ice'))

  /** Looks after a while whether there is a connection, and helps if there is none. */
  function watch(ms: number) {
    clearTimeout(timer)
    timer = setTimeout(() => {
      if (isClosed || isConnected()) return
      const pause = PAUSES_MS[attempts++]
      if (!pause) return giveUp()
      void restart()
      watch(pause)
    }, ms)
  }

  async function takeEarly() {
    const candidates = early
    early = []
    for (const candidate of candidates) await pc.addIceCandidate(candidate).catch(() => {}) // there are others
  }

  pc.addEventListener('icecandidate', ({ candidate }) => {
    if (!candidate) return
    if (!gathered.length)
      setTimeout(() => {
        if (!isClosed) say('ice', { candidates: gathered })
        gathered = []
      }, GATHER_MS)
    gathered.push(candidate.toJSON())
  })
  pc.addEventListener('connectionstatechange', () => {
    if (isConnected()) {
      attempts = 0
      clearTimeout(timer)
    } else if (pc.connectionState === 'failed') watch(0)
    else if (pc.connectionState === 'disconnected') watch(2_500)
    hear()
  })
  pc.addEventListener('track', ({ track, receiver }) => {
    applyReceiverLatencyTarget(receiver)
    for (const event of ['mute', 'unmute', 'ended']) track.addEventListener(event, hear)
    hear()
  })
  if (isOffering) {
    for (const kind of MEDIA_KINDS) pc.addTransceiver(kind === 'audio' ? 'audio' : 'video', { direction: 'sendrecv' })
    void offer()
  } else if (after) say('restart-ice')
  watch(PATIENCE_MS)

  return {
    pc,
    isConnected,
    /** The other side has started anew, and this connection leads nowhere. */
    isOutdatedBy: ({ type, transportId: theirs }: PeerSignal) =>
      (type === 'offer' || type === 'restart-ice') && !!remoteTransportId && theirs !== remoteTransportId,

    take({ type, payload, ...signal }: PeerSignal) {
      if (signal.targetTransportId && signal.targetTransportId !== transportId) return
      void inOrder(async () => {
        // An offer to which no answer has come yet may have gone to a connection that is no more.
        if (type === 'restart-ice')
          return pc.signalingState === 'have-local-offer' ? sayOffer() : makeOffer({ iceRestart: true })
        if (type === 'ice') {
          early.push(...(payload as { candidates: RTCIceCandidateInit[] }).candidates)
          if (pc.remoteDescription) await takeEarly()
          return
        }
        remoteTransportId = signal.transportId
        if (type === 'answer' && pc.signalingState !== 'have-local-offer') return
        await pc.setRemoteDescription(payload as RTCSessionDescriptionInit)
        await takeEarly()
        if (type === 'answer') return
        for (const line of pc.getTransceivers()) line.direction = 'sendrecv'
        await sync()
        await pc.setLocalDescription()
        say('answer', pc.localDescription!.toJSON() as object)
      })
    },

    getFailures: () => failures,
    /** Something has arrived over it. */
    noteSuccess: () => void (failures = 0),
    setIceServers: (next: RTCIceServer[]) => pc.setConfiguration(configure(next, failures)),

    /** Sends what is switched on now. */
    sync: () => inOrder(sync),
    /** Looks for a new way, since nothing arrives over this one. */
    restart: () => void restart(),
    senderOf: (kind: MediaKind) => lineOf(kind)?.sender,
    midOf: (kind: MediaKind) => lineOf(kind)?.mid ?? null,

    /** What comes from the other side, or nothing where nothing does. */
    trackOf(kind: MediaKind) {
      const track = lineOf(kind)?.receiver.track
      return track && track.readyState === 'live' && !track.muted ? track : null
    },

    close() {
      isClosed = true
      clearTimeout(timer)
      pc.close()
    },
  }
}
export type Peer = ReturnType<typeof createPeer>
