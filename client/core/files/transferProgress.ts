import { createListeners } from '#client/core/createListeners.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'

interface TransferProgress {
  state: 'idle' | 'loading' | 'ready' | 'error'
  received: number
  /** 0 where nobody knows how much there is. */
  total: number
}

/** What a transfer has brought, usually as a `blob`. */
type TransferResult = { blob?: Blob } & object

type Loader = (
  signal: AbortSignal,
  onProgress: (received: number, total?: number) => void,
) => Promise<TransferResult | string | boolean | null | undefined | void>

type TransferStore = ReturnType<typeof createTransferStore>

const MOST_STORES = 128
const MOST_BYTES = 64 * 2 ** 20
const beginning: TransferProgress = Object.freeze({ state: 'idle', received: 0, total: 0 })

const stores = new Map<string, TransferStore>() // the oldest first

const sizeOf = (store: TransferStore) => store.getResult()?.blob?.size ?? 0
const isLoading = (store: TransferStore) => store.getSnapshot().state === 'loading'

/** Files in memory have their limit. What has just arrived stays, whatever its size. */
function forgetOldResults(arrived: TransferStore) {
  let kept = sizeOf(arrived)
  for (const store of stores.values()) if (store !== arrived) kept += sizeOf(store)
  for (const store of stores.values()) {
    if (kept <= MOST_BYTES) return
    if (store === arrived || isLoading(store)) continue
    kept -= sizeOf(store)
    store.forgetResult()
  }
}

function createTransferStore() {
  const listeners = createListeners()
  let progress = beginning
  let running: AbortController | undefined
  let result: TransferResult | null = null
  let destination: unknown

  function show(next: TransferProgress) {
    progress = next
    listeners.tell()
  }

  const store = {
    getSnapshot: () => progress,
    getResult: () => result,
    /** Where the caller of the last transfer wanted the file, to try the same again. */
    getDestination: () => destination,
    forgetResult: () => void (result = null),
    subscribe: listeners.subscribe,
    cancel() {
      running?.abort()
      running = undefined
      result = null
      show(beginning)
    },
    /** One at a time: while a transfer runs, this does nothing. */
    async start(load: Loader, total = 0, to?: unknown) {
      if (running) return
      const controller = new AbortController()
      const isCurrent = () => running === controller
      running = controller
      destination = to
      result = null
      show({ state: 'loading', received: 0, total })
      try {
        const loaded = await load(controller.signal, (bytes, size = 0) => {
          const received = Math.max(0, Number(bytes) || 0)
          if (isCurrent()) show({ state: 'loading', received, total: size > 0 && size >= received ? size : 0 })
        })
        if (!isCurrent()) return
        result = loaded && typeof loaded === 'object' ? loaded : null
        forgetOldResults(store)
        show({ ...progress, state: loaded ? 'ready' : 'idle' })
      } catch (error) {
        if (!isCurrent()) return // it was called off
        show({ ...progress, state: 'error' })
        throw error
      } finally {
        if (isCurrent()) running = undefined
      }
    },
  }
  return store
}

/** The one store of this file, so that a transfer goes on while nobody looks. See `fileCacheKey`. */
export function getTransferProgressStore(key: string) {
  const known = stores.get(key)
  if (known) return known
  for (const [old, store] of stores) {
    if (stores.size < MOST_STORES) break
    if (!isLoading(store)) stores.delete(old)
  }
  const store = createTransferStore()
  stores.set(key, store)
  return store
}

export function cancelAllTransfers() {
  for (const store of stores.values()) store.cancel()
  stores.clear()
}

registerAccountCleanup(cancelAllTransfers)
