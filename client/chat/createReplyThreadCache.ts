import type { getReplyThreads, ReplyThread } from '#common/chat/functions.ts'
import type { AnswerOf } from '#common/core/functions.ts'
import { setWithLimit } from '#common/core/setWithLimit.ts'

export type ReplyThreadSummary = AnswerOf<typeof getReplyThreads>

export interface ReplyThreadCacheEntry {
  workspaceId: string
  userKey: string
  data: ReplyThreadSummary
  /** So many read threads were asked for. */
  limit: number
  /** In ms. 0: something has happened since. */
  loadedAt: number
}

export interface LoadOptions {
  /** Asks the server in any case. */
  fresh?: boolean
  maxAgeMs?: number
  /** How many threads without anything unread are needed. */
  limit?: number
}

export const REPLY_THREADS_AT_ONCE = 200
const REPLY_THREAD_CACHE_MAX_AGE_MS = 15_000
const REPLY_THREAD_CACHE_LIMIT = 12

const replyThreadCacheKey = (workspaceId: string, userKey: string) => {
  const parts = [workspaceId, userKey].map(part => part.trim().toLowerCase())
  return parts.every(Boolean) ? parts.join('::') : ''
}

/** Only threads of the chat count, and the counts are made from them. */
function normalizeReplyThreads({ threads, has_more, unread_count, unread_thread_count }: ReplyThreadSummary) {
  const isWhole = Array.isArray(threads) && threads.every(({ root, source_type }) => root?.id && source_type)
  if (!isWhole || (!threads.length && (unread_count > 0 || unread_thread_count > 0)))
    throw new Error('Could not load reply threads')
  const own = threads.filter(({ source_type }) => source_type.toLowerCase() === 'chat')
  const unread = own.filter(({ is_unread }) => is_unread)
  return {
    threads: own,
    has_more,
    unread_count: unread.reduce((sum, thread) => sum + Math.max(1, Number(thread.unread_count) || 0), 0),
    unread_thread_count: unread.length,
  }
}

/** The threads in which a person takes part, for all who show or count them. "@account" stands for all workspaces. */
export function createReplyThreadCache(
  read: (workspaceId: string, limit: number, fresh: boolean) => Promise<ReplyThreadSummary>,
) {
  const entries = new Map<string, ReplyThreadCacheEntry>()
  const loads = new Map<string, Promise<ReplyThreadCacheEntry | null>>()
  const listeners = new Set<(entry: ReplyThreadCacheEntry) => void>()
  let generation = 0

  function store(key: string, about: Omit<ReplyThreadCacheEntry, 'loadedAt'>) {
    const entry = { ...about, data: normalizeReplyThreads(about.data), loadedAt: Date.now() }
    setWithLimit(entries, key, entry, REPLY_THREAD_CACHE_LIMIT)
    return entry
  }

  async function loadReplyThreads(
    workspaceId: string,
    userKey: string,
    { fresh = false, maxAgeMs = REPLY_THREAD_CACHE_MAX_AGE_MS, limit = REPLY_THREADS_AT_ONCE }: LoadOptions = {},
  ): Promise<ReplyThreadCacheEntry | null> {
    const key = replyThreadCacheKey(workspaceId, userKey)
    if (!key) return null
    const known = entries.get(key)
    const isEnough = known && known.limit >= limit && Date.now() - known.loadedAt <= Math.max(0, maxAgeMs)
    if (!fresh && isEnough) return known
    const running = loads.get(`${key} ${limit}`)
    if (running) return running

    const begun = generation
    const load = read(workspaceId, limit, fresh).then(data => {
      // What has happened meanwhile may be missing.
      if (begun !== generation) return loadReplyThreads(workspaceId, userKey, { fresh: true, limit })
      const entry = store(key, { workspaceId, userKey, data, limit })
      for (const listener of listeners) listener(entry)
      return entry
    })
    loads.set(`${key} ${limit}`, load)
    try {
      return await load
    } finally {
      if (loads.get(`${key} ${limit}`) === load) loads.delete(`${key} ${limit}`)
    }
  }

  return {
    loadReplyThreads,

    /** What is known, however old it is. */
    readCachedReplyThreads: (workspaceId: string, userKey: string) =>
      entries.get(replyThreadCacheKey(workspaceId, userKey)) ?? null,

    /** Shows a change that the server will confirm. */
    updateCachedReplyThreads: (
      workspaceId: string,
      userKey: string,
      change: (threads: ReplyThread[]) => ReplyThread[],
    ) => {
      const key = replyThreadCacheKey(workspaceId, userKey)
      const known = entries.get(key)
      return known ? store(key, { ...known, data: { ...known.data, threads: change(known.data.threads) } }) : null
    },

    /** Hears of every answer of the server. */
    subscribeReplyThreads: (listener: (entry: ReplyThreadCacheEntry) => void) => {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },

    /** Something has happened: the next who asks hears it from the server. */
    invalidate: () => {
      generation++
      loads.clear()
      for (const entry of entries.values()) entry.loadedAt = 0
    },
    clear() {
      generation++
      loads.clear()
      entries.clear()
    },
  }
}
