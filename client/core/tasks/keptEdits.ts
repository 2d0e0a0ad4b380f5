import type { TaskEditRequest } from '#common/tasks/edits.ts'

/**
 * - DRAFT: half typed, and not to be sent yet
 * - PENDING: on its way, or waiting for the connection
 * - SYNC_PENDING: stored, but not yet at all sites
 * - REVIEW_REQUIRED: refused; it is kept until a person has it tried again
 * - CONFLICT: somebody else has changed the same, and the server keeps both versions
 */
export type TaskEditState = 'DRAFT' | 'PENDING' | 'SYNC_PENDING' | 'REVIEW_REQUIRED' | 'CONFLICT'

/** A change to a task, kept on the device until the server has it. */
export interface TaskEdit extends TaskEditRequest {
  task_id: string
  state: TaskEditState
  created_at: string
  /** The page that holds the draft, and what the draft is about if it is not the task's own fields. */
  draft_owner?: string
  draft_group?: string
  conflict_id?: string | null
  error?: string
  /** By which the server says why it has refused the edit, if it has. */
  error_code?: string
  /** It was made without a connection, and nobody has tried to send it with one. */
  isUnsent?: boolean
  storage_updated_at: number
}

export interface KeptTaskEdit extends TaskEdit {
  storageKey: string
  /** False for what only the open page holds. */
  durable: boolean
}

export const byAge = (one: TaskEdit, other: TaskEdit) => (one.created_at < other.created_at ? -1 : 1)

export type DeviceStorage = Pick<Storage, 'length' | 'key' | 'getItem' | 'setItem' | 'removeItem'>

interface Options {
  /** Who is signed in, or an empty text. Everybody sees only their own edits. */
  getScope: () => string
  /** Where edits outlive a reload, in order of preference. */
  storages: (() => DeviceStorage | null)[]
  changed: () => void
}

const KEY_PREFIX = 'ririda:'

/** The task edits of this device. Each lies under a key of its own, as a list of one. */
export function createKeptEdits({ getScope, storages, changed }: Options) {
  /** What this page has written, which counts even where no storage took it. */
  const mirror = new Map<string, { entries: TaskEdit[]; durable: boolean }>()
  let lastStamp = 0

  const open = () => [...new Set(storages.map(get => attempt(get)))].filter(storage => !!storage)

  const keysIn = (storage: DeviceStorage) =>
    attempt(() => Array.from({ length: storage.length }, (_, index) => storage.key(index) ?? '')) ?? []

  const prefix = () => `${KEY_PREFIX}${getScope()}:task-edit:`

  const keyOf = ({ workspace_id, task_id, mutation_id }: TaskEdit) =>
    `${prefix()}${encodeURIComponent(workspace_id)}:${encodeURIComponent(task_id)}:${mutation_id}`

  function read(key: string) {
    const own = mirror.get(key)
    if (own) return own
    const copies = open().flatMap(storage => {
      const value: unknown = attempt(() => JSON.parse(storage.getItem(key) ?? 'null'))
      return Array.isArray(value) ? [value as TaskEdit[]] : []
    })
    const age = (entries: TaskEdit[]) => Math.max(0, ...entries.map(entry => entry.storage_updated_at))
    const newest = copies.toSorted((one, other) => age(one) - age(other)).at(-1)
    return { entries: newest ?? [], durable: !!newest }
  }

  /** Whether it has worked: browsers refuse when the storage is full, and some always. */
  const succeeds = (work: () => void) =>
    attempt(() => {
      work()
      return true
    }) ?? false

  /** Whether a storage took it. */
  function write(key: string, edits: TaskEdit[]) {
    const stamp = nextStamp()
    const entries = edits.map(edit => {
      const { storageKey: _key, durable: _durable, ...entry } = edit as KeptTaskEdit
      return { ...entry, storage_updated_at: stamp }
    })
    let durable: boolean
    if (entries.length) {
      const taker = open().find(storage => succeeds(() => storage.setItem(key, JSON.stringify(entries))))
      for (const storage of open()) if (taker && storage !== taker) succeeds(() => storage.removeItem(key))
      durable = !!taker
    } else durable = open().filter(storage => !succeeds(() => storage.removeItem(key))).length === 0
    // No entries hide a copy that could not be removed.
    if (entries.length || !durable) mirror.set(key, { entries, durable: durable && !!entries.length })
    else mirror.delete(key)
    changed()
    return durable
  }

  /** The time in ms, but never the same twice. */
  const nextStamp = () => (lastStamp = Math.max(Date.now(), lastStamp + 1))

  return {
    nextStamp,

    put: (edit: TaskEdit) => write(keyOf(edit), [edit]),

    /** Puts another version in the place of an edit, or nothing. What is gone already is not brought back. */
    replace(edit: TaskEdit, next?: TaskEdit) {
      const { entries } = read(keyOf(edit))
      const others = entries.filter(entry => entry.mutation_id !== edit.mutation_id)
      if (others.length === entries.length) return false
      return write(keyOf(edit), next ? [...others, next] : others)
    },

    has: (edit: TaskEdit) => read(keyOf(edit)).entries.some(({ mutation_id }) => mutation_id === edit.mutation_id),

    list: (): KeptTaskEdit[] => {
      if (!getScope()) return []
      const keys = new Set([...mirror.keys(), ...open().flatMap(keysIn)])
      return [...keys]
        .filter(key => key.startsWith(prefix()))
        .flatMap(storageKey => {
          const { entries, durable } = read(storageKey)
          return entries.map(entry => ({ ...entry, storageKey, durable }))
        })
    },
  }
}

function attempt<Result>(work: () => Result) {
  try {
    return work()
  } catch {
    // Then there is nothing to be had.
  }
}
