/*
 * Tries the read cache on a store that is only a map, with a fake clock and a fresh account,
 * workspace and cache for each test. `load` numbers its answers, so a value tells which request it
 * came from. Its answer takes 100 ms of fake time, so a test begins a read, moves the clock with
 * `later` and only then awaits the result. Another cache over the same store plays the next start:
 * its memory is empty, but what was stored is still there.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ReadStore, StoredRead } from '#client/core/http/readStore.ts'
import { createReadCache } from '#client/core/http/readThrough.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import { setActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { rememberSessionUser } from '#client/core/session/sessionUser.ts'
import type { Account } from '#common/account/session.ts'

const signIn = (id: string) => rememberSessionUser({ id, email: `${id}@example.com` } as Account)

/**
 * Account and key are joined by a space and split again, so neither may contain one. Nothing
 * expires here, as the cache checks `expiresAt` itself.
 */
function keepInMap(): ReadStore {
  const kept = new Map<string, StoredRead>()
  return {
    get: async (account, key) => kept.get(`${account} ${key}`),
    async put(account, key, read) {
      kept.set(`${account} ${key}`, read)
    },
    keys: async () => [...kept.keys()],
    async outdate(account, fits) {
      for (const [name, read] of kept) {
        const [owner, key] = name.split(' ') as [string, string]
        // A marked copy takes the old one's place. A later `put` stores a read without the mark,
        // as the real store does.
        if (owner === account && fits(key)) kept.set(name, { ...read, isOutdated: true })
      }
    },
    async drop(account, fits) {
      for (const name of kept.keys()) {
        const [owner, key] = name.split(' ') as [string, string]
        if (owner === account && fits(key)) kept.delete(name)
      }
    },
  }
}

let asked = 0
/** Answers how often it has been asked, a while later. */
const load = () => {
  // Counted when asked, not when answered, so the numbers keep the order of the requests.
  const answer = ++asked
  return new Promise<number>(resolve => setTimeout(resolve, 100, answer))
}
const fail = () => Promise.reject(new RequestError('Network Error', 'ERR_NETWORK'))
/**
 * The async variant also lets promise callbacks run between timers, which the chains in the cache
 * depend on.
 */
const later = (ms = 100) => vi.advanceTimersByTimeAsync(ms)

let store: ReadStore
let cache: ReturnType<typeof createReadCache>

beforeEach(() => {
  vi.useFakeTimers()
  asked = 0
  store = keepInMap()
  cache = createReadCache(store)
  signIn('ada')
  setActiveWorkspaceId('studio')
})
afterEach(() => {
  vi.useRealTimers()
  localStorage.clear()
  sessionStorage.clear()
})

test('who asks at the same time shares a request, and the answer is served for its time', async () => {
  const answers = [1, 2].map(() => cache.readThrough('tasks', load, { ttlMs: 1000 }))
  await later()
  expect(await Promise.all(answers)).toEqual([1, 1])
  expect(await cache.readThrough('tasks', load, { ttlMs: 1000 })).toBe(1)
  // The answer came at 100 and is fresh until 1100. The clock now stands at exactly 1100, which
  // already counts as too late.
  await later(1000)
  const next = cache.readThrough('tasks', load, { ttlMs: 1000 })
  await later()
  expect(await next).toBe(2)
})

test.each([
  ['after a change', () => cache.invalidateReads(key => key === 'studio::tasks')],
  ['after a restart', () => void cache.readThrough('tasks', load, { restart: true })],
])('%s nobody gets what was asked for before', async (_, happen) => {
  const early = [1, 2].map(() => cache.readThrough('tasks', load, { ttlMs: 1000 }))
  await later(50)
  happen()
  // Answer 1 arrives at 100 and is passed over. After a change the second request starts only then
  // and ends at 200. A restart has begun it at 50, and the early readers join it until 150.
  await later(200)
  expect(await Promise.all(early)).toEqual([2, 2])
})

test('an answer reaches neither another workspace nor another account', async () => {
  const outcomes = async (move: () => void) => {
    const reads = [true, false].map(workspaceScoped =>
      cache.readThrough('tasks', load, { ttlMs: 1000, workspaceScoped }),
    )
    // Handlers are attached before the clock moves, so that a rejection on the way does not count
    // as unhandled.
    const settled = Promise.allSettled(reads)
    await later(50)
    move()
    await later()
    return (await settled).map(result => (result.status === 'rejected' ? result.reason : result.value))
  }
  expect(await outcomes(() => setActiveWorkspaceId('partner'))).toEqual([
    expect.objectContaining({ message: 'Read workspace changed', code: 'ERR_CANCELED' }),
    2,
  ])
  // The answer for all workspaces is fresh until 1100. Without this wait it would come from
  // memory, and no request would be running when the account changes.
  await later(1000)
  const refused = expect.objectContaining({ message: 'Read identity changed', code: 'ERR_CANCELED' })
  expect(await outcomes(() => signIn('bea'))).toEqual([refused, refused])
})

test('the server is asked while the device still looks for what it has', async () => {
  const { get } = store
  // The device needs 900 ms and the server 100, so an answer at 100 shows that the two were asked
  // side by side.
  store.get = async (...place) => {
    await new Promise(resolve => setTimeout(resolve, 900))
    return get(...place)
  }
  const answer = vi.fn<(value: number) => void>()
  void cache.readThrough('tasks', load, { ttlMs: 1000, persistMs: 3_600_000 }).then(answer)
  await later()
  expect(answer).toHaveBeenCalledWith(1)
  await later(1000)
  expect(asked).toBe(1)
})

test('the next start shows the last answer at once, and then the new one', async () => {
  const options = { ttlMs: 1000, persistMs: 3_600_000, staleIfError: true }
  void cache.readThrough('tasks', load, options)
  // Long enough for the answer at 100 and the delay of 500 before it is stored.
  await later(1000)

  const reloaded = createReadCache(store)
  expect(await reloaded.readThrough('tasks', load, options)).toBe(1)
  await later()
  expect(await reloaded.readThrough('tasks', load, options)).toBe(2)
  await later(1000)

  const offline = createReadCache(store)
  expect(await offline.readThrough('tasks', fail, { ...options, awaitPersistentRevalidation: true })).toBe(2)
  expect([offline.takeStandIns(), offline.takeStandIns(), reloaded.takeStandIns()]).toEqual([true, false, false])
  await expect(offline.readThrough('spaces', fail, options)).rejects.toThrow('Network Error')

  signIn('bea')
  await expect(offline.readThrough('tasks', fail, options)).rejects.toThrow('Network Error')
})

test('a device that answers after the server brings nothing old back, and nobody asks again', async () => {
  const options = { ttlMs: 30_000, persistMs: 60_000 }
  const now = Date.now()
  store.get = async () => {
    await new Promise(resolve => setTimeout(resolve, 200))
    // Still valid, and it arrives at 200, after the server's answer at 100. Only the look into
    // memory within `restore` keeps it from replacing the newer one.
    return { value: 'old', storedAt: now, expiresAt: now + 60_000 }
  }
  const fresh = cache.readThrough('spaces', load, { ...options, forceFresh: true })
  const known = cache.readThrough('spaces', load, options)
  await later(200)
  expect([await fresh, await known, await cache.readThrough('spaces', load, options), asked]).toEqual([1, 1, 1, 1])
})

test('what a change has made wrong is shown only while the server cannot be reached', async () => {
  const options = { ttlMs: 1000, persistMs: 3_600_000, staleIfError: true }
  void cache.readThrough('tasks', load, options)
  await later()
  // The answer still waits to be stored. It is stored at once and then marked; in the other order
  // the mark would miss it.
  cache.invalidateReads()
  expect(await cache.readThrough('tasks', fail, options)).toBe(1)

  const reloaded = createReadCache(store)
  expect(await reloaded.readThrough('tasks', fail, options)).toBe(1)
  const answer = reloaded.readThrough('tasks', load, options)
  await later()
  expect(await answer).toBe(2)
  await later(1000)
  // The new answer has replaced the marked one. Were the mark still there, this read would wait
  // for `load`, and the clock no longer moves.
  expect(await createReadCache(store).readThrough('tasks', load, options)).toBe(2)
})

test('nobody gets what they may no longer see, not even without a connection', async () => {
  const read = (load: () => Promise<number>) =>
    cache.readThrough('messages', load, { ttlMs: 1000, persistMs: 10_000, staleIfError: true })
  void read(load)
  await later(1000)
  // At 1000 the answer is both fresh in memory, until 1100, and on the device, since 600. Both
  // must lose it, or `fail` would go unnoticed.
  await cache.forgetReads(key => key.endsWith('::messages'))
  await expect(read(fail)).rejects.toThrow('Network Error')
})

test('an answer that the server could not complete is not kept', async () => {
  const read = vi.fn<() => Promise<object>>(async () => ({ data: { incomplete: true } }))
  // The clock stands still, so an answer that was kept would have spared the second call.
  for (const _ of [1, 2]) await cache.readThrough('inbox', read, { ttlMs: 1000 })
  expect(read).toHaveBeenCalledTimes(2)
})

test('a function that was called is known at once', async () => {
  // Fields that start with `__` are left out of the key, so this input matches the read below.
  const input = { channelId: 'general', __fresh: true }
  void cache.readThrough('read:function:getChatMessages:{"channelId":"general"}', load, { ttlMs: 1000 })
  await later()
  expect(cache.peekFunctionRead('getChatMessages', input)).toBe(1)
  await later(1000)
  expect(cache.peekFunctionRead('getChatMessages', input)).toBeNull()
  // Looks only in memory, where the answer may stand in for another twelve hours after its time.
  expect(cache.peekFunctionRead('getChatMessages', input, { persisted: true })).toBe(1)
})
