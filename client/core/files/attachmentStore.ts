import type { UploadEntry } from '#client/core/files/uploadEntries.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'

type Entries = readonly UploadEntry[]

/** The files of one editor. They go on uploading while it is closed, and are there when it opens again. */
export type AttachmentStore = ReturnType<typeof createAttachmentStore>

const stores = new Map<string, AttachmentStore>()
let epoch = 0

/** Changes when the uploads of an account are given up: what began before may not go on. */
export const uploadEpoch = () => epoch

function createAttachmentStore(key: string) {
  const listeners = new Set<() => void>()
  let entries: Entries = []
  let commits: Promise<unknown> = Promise.resolve()

  const store = {
    /** Ends a running upload, by the id of its entry. */
    controllers: new Map<string, AbortController>(),
    /** What the person has called off. */
    cancelledIds: new Set<string>(),
    /** What has arrived, and stands in the record that holds it. */
    takenIds: new Set<string>(),
    // These three belong to the editors.
    jobs: new Map<string, unknown>(),
    batches: { current: 0 },
    retries: new Map<string, unknown>(),

    getSnapshot: () => entries,
    subscribe: (listener: () => void) => {
      listeners.add(listener)
      return () => {
        listeners.delete(listener)
        store.releaseIfIdle()
      }
    },
    setAttachments(next: Entries | ((current: Entries) => Entries)) {
      const changed = typeof next === 'function' ? next(entries) : next
      if (changed === entries) return
      entries = changed
      for (const listener of listeners) listener()
    },
    cancelAll() {
      for (const [id, controller] of store.controllers) {
        store.cancelledIds.add(id)
        controller.abort()
      }
      store.controllers.clear()
    },
    /** Runs one task after the other, also when one has failed. */
    commit<Result>(task: () => Promise<Result>) {
      const done = commits.then(task)
      commits = done.catch(() => {})
      return done
    },
    /** An editor that nobody looks at is forgotten, unless it holds files that are not sent yet. */
    releaseIfIdle() {
      const isNeeded = entries.length > 0 && !key.startsWith('task-files:')
      if (listeners.size || store.controllers.size || isNeeded) return
      if (stores.get(key) === store) stores.delete(key)
      entries = []
      store.retries.clear()
      store.jobs.clear()
    },
  }
  return store
}

/** The one store of this editor. Without a key it is the caller's alone. */
export function getAttachmentStore(key: string | number) {
  const name = String(key)
  const known = stores.get(name)
  if (known) return known
  const store = createAttachmentStore(name)
  if (name) stores.set(name, store)
  return store
}

/** All that is on its way to the server from this page. */
export const listUploading = () =>
  [...stores.values()].flatMap(({ controllers, getSnapshot }) => getSnapshot().filter(({ id }) => controllers.has(id)))

export function clearAttachmentStores() {
  epoch += 1
  const left = [...stores.values()]
  stores.clear()
  for (const store of left) {
    store.cancelAll()
    for (const { local_preview_url, localPreviewUrl } of store.getSnapshot()) {
      const preview = local_preview_url ?? localPreviewUrl
      if (preview) URL.revokeObjectURL(preview)
    }
    store.setAttachments([])
  }
}

registerAccountCleanup(({ mayReturn }) => mayReturn || clearAttachmentStores())

/** Copies of files that people keep on this device. Whoever uses it next finds nothing of them. */
export const SAVED_FILES_DATABASE = 'ririda-chat-downloads'
/** Those on their way to the server that are large, or wait for the connection. */
export const UNFINISHED_FILES_DATABASE = 'ririda-unfinished-files'
registerAccountCleanup(({ byChoice }) => {
  if (!byChoice) return
  for (const name of [SAVED_FILES_DATABASE, UNFINISHED_FILES_DATABASE]) globalThis.indexedDB?.deleteDatabase(name)
})

/** How many files of one list are on their way at once: browsers let no more requests through, and others need some. */
const UPLOADS_AT_ONCE = 3

/** Runs the worker for each item, and answers what came of them, in their order. One that fails stops none of the others. */
export async function runUploadQueue<Item, Result>(
  items: readonly Item[],
  worker: (item: Item) => Promise<Result | null | undefined>,
) {
  const results: (Result | null | undefined)[] = []
  const failures: unknown[] = []
  const waiting = items.entries()
  const work = async () => {
    for (const [at, item] of waiting) {
      try {
        results[at] = await worker(item)
      } catch (error) {
        failures.push(error)
      }
    }
  }
  await Promise.all(Array.from({ length: UPLOADS_AT_ONCE }, work))
  if (failures.length) throw failures[0]
  return results.filter(result => result !== undefined && result !== null)
}
