import { expect, onTestFinished, test, vi } from 'vitest'
import { createPeer, type Peer } from '#client/calls/shared/createPeer.ts'
import type { PeerSignal } from '#common/calls/signals.ts'

/** Settles with another one as browsers do, and then carries nothing. */
class DeadConnection extends EventTarget {
  signalingState = 'stable'
  connectionState = 'new'
  localDescription: object | null = null
  remoteDescription: object | null = null
  configuration: RTCConfiguration
  constructor(configuration: RTCConfiguration) {
    super()
    this.configuration = configuration
  }
  addTransceiver() {}
  getTransceivers = () => []
  offers = 0
  createOffer = async () => ({ type: 'offer', number: ++this.offers })
  async setLocalDescription({ type } = { type: 'answer' }) {
    this.localDescription = { toJSON: () => ({ type }) }
    this.signalingState = type === 'offer' ? 'have-local-offer' : 'stable'
  }
  async setRemoteDescription(description: { type: string }) {
    this.remoteDescription = description
    this.signalingState = 'stable'
  }
  close() {}
}

test('whoever begins a new connection is answered by a new one at once, which takes another way', async () => {
  vi.stubGlobal('RTCPeerConnection', DeadConnection)
  const [udp, tcp] = ['turn:relay.example?transport=udp', 'turn:relay.example?transport=tcp']
  const sides: Record<'ada' | 'bea', Peer | undefined> = { ada: undefined, bea: undefined }
  function link(me: 'ada' | 'bea', after?: Peer) {
    after?.close()
    return (sides[me] = createPeer({
      isOffering: me === 'ada',
      iceServers: [{ urls: [udp, tcp] }],
      after,
      tracks: () => ({ audio: null, camera: null, screen: null }),
      send: signal => queueMicrotask(() => hear(me === 'ada' ? 'bea' : 'ada', signal)),
      hear() {},
      giveUp() {},
    }))
  }
  function hear(me: 'ada' | 'bea', signal: PeerSignal) {
    const known = sides[me]
    const isKnown = known && !known.isOutdatedBy(signal)
    ;(isKnown ? known : link(me, known)).take(signal)
  }
  onTestFinished(() => Object.values(sides).forEach(peer => peer?.close()))
  const ways = () =>
    Object.values(sides).map(peer => (peer!.pc as unknown as DeadConnection).configuration.iceServers![0]!.urls)
  const isSettled = (...before: (Peer | undefined)[]) =>
    vi.waitFor(() => {
      for (const peer of Object.values(sides)) {
        expect(before).not.toContain(peer)
        expect(peer?.pc).toMatchObject({ signalingState: 'stable', remoteDescription: {} })
      }
    })

  link('ada')
  await isSettled()
  const seen = [ways()]
  for (let count = 0; count < 3; count++) {
    const before = Object.values(sides)
    link('bea', sides.bea)
    await isSettled(...before)
    seen.push(ways())
    expect(sides.ada?.pc).toMatchObject({ offers: 1 }) // an answer to an earlier one would fit no more
  }
  const [all, relays] = [[udp, tcp], [tcp]]
  expect(seen).toEqual([
    [all, all],
    [relays, relays],
    [relays, relays],
    [all, all],
  ])
})
