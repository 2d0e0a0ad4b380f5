import { EventEmitter } from 'node:events'
import { expect, onTestFinished, test, vi } from 'vitest'
import type { CallDoor } from '#client/calls/call/doors.ts'
import { createMediaRoom } from '#client/calls/room/createMediaRoom.ts'

const line = new EventEmitter()
const socket = {
  connected: true,
  on: (name: string, listener: () => void) => line.on(name, listener),
  emit() {},
  timeout: () => ({ emitWithAck: async () => ({ ok: true }) }),
}
vi.mock('#client/core/live/takeLiveChannel.ts', () => ({ takeLiveChannel: () => ({ socket, giveBack() {} }) }))
const peer = { isConnected: () => false, trackOf: () => null, close() {}, pc: { getStats: async () => new Map() } }
vi.mock('#client/calls/shared/createPeer.ts', async load => ({ ...(await load<object>()), createPeer: () => peer }))

test('whoever has left while this device had no line is gone once it is back, and others stay', async () => {
  let left: string[] = []
  const people = ['ada', 'bea', 'cem']
  const read = async () => ({
    participants: people.map(email => ({
      user_email: email,
      invite_status: left.includes(email) ? 'LEFT' : 'JOINED',
    })),
    messages: [],
  })
  const getIceServers = async () => ({ iceServers: [], ttlSeconds: 60 })
  const door = { read, getIceServers, joining: () => ['call:join', {}] } as unknown as CallDoor
  const nothing = () => {}
  const told = { onChanged: nothing, onRefused: async () => {}, onLost: nothing, onRecorderLeft: nothing }
  const room = createMediaRoom({ door, email: 'ada', ...told })
  onTestFinished(room.close)
  await expect.poll(() => room.getSnapshot().status).toBe('ready')
  const media = { micEnabled: true, cameraEnabled: false, screenShareEnabled: false, revision: 1 }
  for (const email of ['bea', 'cem'])
    line.emit('call:peer', { socketId: email, email, session: email, media, handRaised: false, isNew: false })
  const there = () => room.getSnapshot().peers.map(({ email }) => email)
  expect(there()).toEqual(['bea', 'cem'])

  line.emit('disconnect')
  left = ['bea']
  line.emit('connect')
  await expect.poll(there).toEqual(['cem'])
})
