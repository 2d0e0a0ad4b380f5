/*
 * Tests which refusals leave a spoken turn in the outbox and which let it go. The device store is
 * replaced by a map and the server call by a mock, so a test can count the attempts and see what
 * is still kept. Both tests share that map, and the second relies on the first having emptied it.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { RequestError } from '#client/core/http/RequestError.ts'
import { keepTurn, sendTurns } from '#client/meetings/shared/turnOutbox.ts'

/**
 * Vitest lifts vi.mock above the imports, so what its factories use has to be hoisted as well.
 */
const { kept, transcribe } = vi.hoisted(() => ({
  kept: new Map<string, object>(),
  transcribe: vi.fn<(turn: { turnId: string }) => Promise<unknown>>(),
}))
vi.mock('#client/core/device/openStore.ts', () => ({
  openStore: () => ({
    list: async () => [...kept.values()],
    put: async (key: string, value: object) => kept.set(key, value),
    update: async (key: string, change: (value: object) => object) => kept.set(key, change(kept.get(key)!)),
    remove: async (key: string) => kept.delete(key),
  }),
}))
// Resolves at once, so that repeated attempts do not wait here.
vi.mock('#client/core/http/pauseOrOnline.ts', () => ({ pauseOrOnline: async () => {} }))
vi.mock('#client/meetings/transcripts/data.ts', () => ({ callTranscribeTurn: transcribe }))
beforeAll(() => {
  // Grants the lock at once and runs the work directly.
  vi.stubGlobal('navigator', { locks: { request: (_: string, work: () => unknown) => work() } })
})

const refusal = (status: number, data?: object) =>
  new RequestError(`Request failed with status code ${status}`, 'ERR_BAD_RESPONSE', undefined, { status, data })
const say = (turnId: string) => keepTurn({ grant: 'grant', turnId, capturedAt: 1, audio: new ArrayBuffer(1) }, 'ada')

test('what was said outlasts a server that is away or has no room, and a session that has ended', async () => {
  for (const status of [502, 503, 504, 502, 503, 504, 502, 503])
    transcribe.mockRejectedValueOnce(refusal(status, status === 503 ? { code: 'MAINTENANCE' } : undefined))
  // Eight refusals came before, seven come here and the 401 is last, which makes the 16 calls
  // expected below. The first fifteen are each followed by another attempt; the 401 ends the round
  // with the turn still kept, until sendTurns delivers it.
  for (let times = 0; times < 7; times++) transcribe.mockRejectedValueOnce(refusal(507, { code: 'DISK_FULL' }))
  transcribe.mockRejectedValueOnce(refusal(401))
  await say('hello')
  expect([transcribe.mock.calls.length, kept.size]).toEqual([16, 1])
  transcribe.mockResolvedValue({})
  await sendTurns('ada')
  expect(kept.size).toBe(0)
})

test('what the server itself never takes keeps nothing else back', async () => {
  transcribe.mockImplementation(async ({ turnId }) => {
    // A 500 with this code makes the outbox give the turn up, so the map ends empty although this
    // one never succeeded.
    if (turnId === 'noise') throw refusal(500, { code: 'FAILED' })
  })
  await say('noise')
  await say('hello')
  expect(kept.size).toBe(0)
})
