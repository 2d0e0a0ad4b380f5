import { shareRead } from '#client/core/http/createReadCoalescer.ts'
import { createReadStore, type ReadStore, type StoredRead } from '#client/core/http/readStore.ts'
import { gaveUp } from '#client/core/http/RequestError.ts'
import { isNetworkError } from '#client/core/http/requestErrors.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { setWithLimit } from '#common/core/setWithLimit.ts'

export interface ReadOptions {
  /** How long an answer is served again without asking the server. */
  ttlMs?: number
  /** How long it is kept on the device, for the next start or a lost connection. */
  persistMs?: number
  forceFresh?: boolean
  /** When the server cannot be reached, an older answer is better than none. */
  staleIfError?: boolean
  /** Gives up a running read of the same: all who wait for it get the answer of this one. */
  restart?: boolean
  signal?: AbortSignal
  /** False for what is the same in all workspaces. */
  workspaceScoped?: boolean
  /** Called when the answer is one from before, which the server may have changed since. `isStored`: even from an earlier start. */
  onKnown?: (isStored: boolean) => void
  /** Waits for the server, even if the device has an answer from an earlier start. */
  awaitPersistentRevalidation?: boolean
}

interface Entry {
  value: unknown
  expiresAt: number
  /** Until then it may stand in for a server that cannot be reached. */
  staleUntil: number
  /** It comes from an earlier start. */
  persisted?: boolean
  revalidating?: boolean
}

interface Flight {
  join: (signal?: AbortSignal) => Promise<unknown>
  /** What is on its way was asked for before a change, or over a connection that has been lost since. */
  isOutdated?: boolean
  /** Ends the request, and nobody's wait for the answer. */
  cut: AbortController
}

const MEMORY_ENTRIES = 300
const STALE_WINDOW_MS = 12 * 3_600_000
/** How long an answer from an earlier start is served while the server is asked again. */
const PERSISTED_TTL_MS = 30_000
/** Leaves the browser time to show an answer first. */
const PERSIST_DELAY_MS = 500
/** So long after a connection has returned, requests can still fail as if there were none. */
const SETTLING_MS = 5_000
const SETTLING_PAUSE_MS = 1_000

export const readKey = (kind: string, name: string, record: object) => `${kind}:${name}:${JSON.stringify(record)}`

/** What the server has answered: in memory for the open page, and in the store for the next. */
export function createReadCache(store: ReadStore) {
  const memory = new Map<string, Entry>() // the least recently used first
  const flights = new Map<string, Flight>()
  const unstored = new Map<string, StoredRead>()
  let owner = ''
  let generation = 0
  let hasStoodIn = false
  let settledAt = 0

  function forget() {
    for (const flight of flights.values()) flight.isOutdated = true
    for (const known of [memory, flights, unstored]) known.clear()
    generation++
  }

  /** The account, after making sure that nothing of another one is left. */
  function identify() {
    const accountId = getAccountId()
    if (accountId !== owner) forget()
    owner = accountId
    return accountId
  }

  const scopeOf = (workspaceScoped: boolean) =>
    workspaceScoped ? getActiveWorkspaceId().trim().toLowerCase() || '__no_active_workspace__' : '__all_workspaces__'

  function remember(key: string, entry: Entry) {
    setWithLimit(memory, key, entry, MEMORY_ENTRIES)
    return entry
  }

  async function restore(accountId: string, key: string) {
    const before = generation
    const stored = unstored.get(key) ?? (await store.get(accountId, key))
    const now = Date.now()
    const answered = memory.get(key)
    if (answered) return answered // the server was quicker than the device
    if (!stored || stored.expiresAt <= now || before !== generation) return
    const { value, expiresAt, isOutdated } = stored
    const freshUntil = isOutdated ? 0 : now + PERSISTED_TTL_MS
    return remember(key, { value, expiresAt: freshUntil, staleUntil: expiresAt, persisted: true })
  }

  let timer: ReturnType<typeof setTimeout> | undefined
  function persist(key: string, value: unknown, lifetime: number) {
    const now = Date.now()
    unstored.set(key, { value, storedAt: now, expiresAt: now + lifetime })
    timer ??= setTimeout(storeAll, PERSIST_DELAY_MS)
  }
  function storeAll() {
    clearTimeout(timer)
    timer = undefined
    for (const [key, read] of unstored) void store.put(owner, key, read)
    unstored.clear()
  }

  /** Answers from the cache, or loads, once for all who ask meanwhile. */
  async function readThrough<Answer>(
    name: string,
    load: (signal: AbortSignal) => Promise<Answer>,
    options: ReadOptions = {},
  ): Promise<Answer> {
    const { ttlMs = 0, persistMs = 0, forceFresh = false, workspaceScoped = true, signal } = options
    const accountId = identify()
    const scope = scopeOf(workspaceScoped)
    const key = `${scope}::${name}`
    const fresh = { ...options, restart: false, forceFresh: true }

    /** Nobody gets an answer that was meant for another account or workspace. */
    function assertSamePlace() {
      if (identify() !== accountId) throw gaveUp('Read identity changed')
      if (scopeOf(workspaceScoped) !== scope) throw gaveUp('Read workspace changed')
    }

    function findKnown() {
      const entry = memory.get(key)
      if (entry && entry.staleUntil > Date.now()) return entry
      return persistMs > 0 && accountId ? restore(accountId, key) : undefined
    }

    async function ask(signal: AbortSignal): Promise<Answer> {
      try {
        return await load(signal)
      } catch (error) {
        if (!isNetworkError(error) || Date.now() >= settledAt) throw error
        await new Promise(resolve => setTimeout(resolve, SETTLING_PAUSE_MS))
        return ask(signal)
      }
    }

    async function fetch(flight: Flight, shared: AbortSignal): Promise<Answer> {
      assertSamePlace()
      shared.addEventListener('abort', () => flight.cut.abort())
      let answer: Answer
      try {
        answer = await ask(flight.cut.signal)
      } catch (error) {
        const known = options.staleIfError && isNetworkError(error) && (await findKnown())
        if (identify() !== accountId) throw error
        assertSamePlace()
        if (flight.isOutdated) return readThrough(name, load, { ...fresh, signal: shared })
        if (!known) throw error
        hasStoodIn = true
        return known.value as Answer
      }
      shared.throwIfAborted()
      assertSamePlace()
      if (flight.isOutdated) return readThrough(name, load, { ...fresh, signal: shared })
      if (isIncomplete(answer)) return answer
      const expiresAt = Date.now() + ttlMs
      if (ttlMs > 0) remember(key, { value: answer, expiresAt, staleUntil: expiresAt + STALE_WINDOW_MS })
      if (persistMs > 0 && accountId) persist(key, answer, persistMs)
      return answer
    }

    // What the device has is checked with the server in any case, and that need not wait for the device.
    if (!forceFresh && ttlMs > 0 && persistMs > 0 && accountId && !signal && !options.restart && !memory.has(key)) {
      const asked = readThrough(name, load, fresh)
      const restoring = restore(accountId, key)
      const known = await Promise.race([
        restoring,
        asked.then(
          () => undefined,
          () => restoring,
        ),
      ])
      assertSamePlace()
      if (!known?.persisted || known.expiresAt <= Date.now() || options.awaitPersistentRevalidation) return asked
      options.onKnown?.(true)
      return known.value as Answer
    }

    if (!forceFresh && ttlMs > 0) {
      const entry = memory.get(key) ?? (await findKnown())
      assertSamePlace()
      if (entry && entry.expiresAt > Date.now() && !(entry.persisted && options.awaitPersistentRevalidation)) {
        remember(key, entry)
        if (entry.persisted && !entry.revalidating) {
          entry.revalidating = true
          readThrough(name, load, { ...fresh, signal: undefined }).catch(() => {}) // the old answer stays for now
        }
        options.onKnown?.(!!entry.persisted)
        return entry.value as Answer
      }
    }

    signal?.throwIfAborted()
    if (options.restart && flights.has(key)) invalidateReads(other => other === key)
    let flight = flights.get(key)
    if (!flight) {
      const started: Flight = {
        cut: new AbortController(),
        join: shareRead(
          shared => fetch(started, shared),
          () => flights.get(key) === started && flights.delete(key),
        ),
      }
      flight = started
      flights.set(key, flight)
    }
    return flight.join(signal) as Promise<Answer>
  }

  /**
   * Serves the answers whose full key (scope::key) fits no more, or none at all. What the device has of them stands in
   * while the server cannot be reached.
   */
  function invalidateReads(fits: (fullKey: string) => boolean = () => true) {
    const accountId = identify()
    generation++
    for (const [key, flight] of flights) if (fits(key)) flight.isOutdated = true
    for (const known of [memory, flights]) for (const key of known.keys()) if (fits(key)) known.delete(key)
    storeAll()
    if (accountId) void store.outdate(accountId, fits)
  }

  /** Serves them never again, not even without a connection: the person may no longer see them. */
  function forgetReads(fits: (fullKey: string) => boolean) {
    const accountId = identify()
    for (const known of [memory, unstored]) for (const key of known.keys()) if (fits(key)) known.delete(key)
    return store.drop(accountId, fits)
  }

  /** What is known of a function's answer without asking anybody. With `persisted` also if it is no longer fresh. */
  function peekFunctionRead<Answer>(
    name: string,
    input: object,
    { persisted = false, workspaceScoped = true } = {},
  ): Answer | null {
    if (!identify()) return null
    const sent = Object.fromEntries(Object.entries(input).filter(([field]) => !field.startsWith('__')))
    const entry = memory.get(`${scopeOf(workspaceScoped)}::${readKey('read:function', name, sent)}`)
    const isKnown = entry && (persisted ? entry.staleUntil : entry.expiresAt) > Date.now()
    return isKnown ? (entry.value as Answer) : null
  }

  /** The connection is back: what was asked for over the lost one might hang for a minute. All who wait get the new answer. */
  function askAgain() {
    settledAt = Date.now() + SETTLING_MS
    for (const flight of flights.values()) {
      flight.isOutdated = true
      flight.cut.abort()
    }
    flights.clear()
  }

  /** Whether somebody has got an older answer since the last call, because the server could not be reached. */
  function takeStandIns() {
    const had = hasStoodIn
    hasStoodIn = false
    return had
  }

  registerAccountCleanup(({ accountId }) => {
    if (accountId === owner) forget()
    return store.drop(accountId, () => true)
  })

  return { readThrough, invalidateReads, forgetReads, peekFunctionRead, askAgain, takeStandIns }
}

/** The server says so when it could not gather everything in time. */
const isIncomplete = (answer: unknown) => !!(answer as { data?: { incomplete?: boolean } } | null)?.data?.incomplete

export const { readThrough, invalidateReads, forgetReads, peekFunctionRead, askAgain, takeStandIns } =
  createReadCache(createReadStore())
