const BATCH = 100

type Entry<Info> = Info & { id: string }

/** Finds many records by their ids with few requests, one after the other. */
export function createBatchLookupQueue<Info extends object, Found extends { id: unknown }>(
  fetchBatch: (ids: string[]) => Promise<Found[]>,
  resolve: (entry: Entry<Info>, record?: Found) => void,
) {
  const queue = new Map<string, Entry<Info>>()
  let isRunning = false
  let isDisposed = false

  async function run() {
    isRunning = true
    try {
      while (queue.size) await resolveBatch([...queue.values()].slice(0, BATCH))
    } finally {
      isRunning = false
    }
  }

  async function resolveBatch(batch: Entry<Info>[]) {
    const found = await fetchBatch(batch.map(({ id }) => id)).catch(() => [])
    const records = new Map(found.filter(record => record?.id).map(record => [String(record.id), record]))
    for (const entry of batch) {
      if (queue.get(entry.id) !== entry) continue // replaced or removed meanwhile
      queue.delete(entry.id)
      resolve(entry, records.get(entry.id))
    }
  }

  return {
    add(id: string, info: Info) {
      if (isDisposed) return
      queue.set(id, { ...info, id })
      if (!isRunning) void run()
    },
    remove: (id: string) => void queue.delete(id),
    dispose() {
      isDisposed = true
      queue.clear()
    },
  }
}
