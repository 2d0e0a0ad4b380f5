/** An answer that the device keeps. */
export interface StoredRead {
  value: unknown
  storedAt: number
  expiresAt: number
  /** Something has changed since. It is still better than nothing when the server cannot be reached. */
  isOutdated?: boolean
}

/** Where answers outlast the page. Each account has its own. */
export interface ReadStore {
  get: (accountId: string, key: string) => Promise<StoredRead | undefined>
  put: (accountId: string, key: string, read: StoredRead) => Promise<void>
  /** Of all answers that it has for the account. */
  keys: (accountId: string) => Promise<string[]>
  /** Marks the answers whose key fits, until a newer one is put in their place. */
  outdate: (accountId: string, fits: (key: string) => boolean) => Promise<void>
  /** Forgets the answers whose key fits. */
  drop: (accountId: string, fits: (key: string) => boolean) => Promise<void>
}

/** The browser stands still while it copies a value, so long lists go and come in portions of so many rows. */
const PORTION = 250
/** What all answers together may take. Each counts as its rows in long lists and `OWN_SIZE`. The newest stay. */
const TOTAL_SIZE = 50_000
const OWN_SIZE = 100

/** The first of the records that keep an answer. The portions of its long lists follow. */
interface Head extends StoredRead {
  /** The very lists within `value` that were emptied: a copy keeps them the same. */
  emptied: unknown[][]
  portions: number
  order: [storedAt: number, expiresAt: number, size: number]
}
/** Stands beside the head of an answer, so that it need not be copied for the mark. */
const OUTDATED = 'outdated'
type Portion = [list: number, rows: unknown[]]

const done = <Result>(request: IDBRequest<Result>) =>
  new Promise<Result>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

const upTo = (...key: string[]) => IDBKeyRange.bound(key, [...key, []]) // a list sorts after every text and number

/**
 * Keeps answers in the browser's database. Where there is none, or it is full, nothing is kept. Some browsers never open
 * theirs: after `patienceMs` there is no answer.
 */
export function createReadStore(name = 'ririda-reads', patienceMs = 1000): ReadStore {
  const impatience = () => new Promise<undefined>(resolve => setTimeout(resolve, patienceMs))
  let opened: Promise<IDBDatabase> | undefined
  let isWarned = false
  let putting = 0

  async function open() {
    const request = indexedDB.open(name, 1)
    request.onupgradeneeded = () => request.result.createObjectStore('reads').createIndex('order', 'order')
    const database = await done(request)
    database.onclose = () => (opened = undefined) // as when the person clears the site's data
    return database
  }

  /** A transaction lasts for as long as each answer leads to the next request. */
  async function attempt<Result>(mode: IDBTransactionMode, work: (reads: IDBObjectStore) => Promise<Result>) {
    try {
      const database = await (opened ??= open())
      const transaction = database.transaction('reads', mode, { durability: 'relaxed' })
      try {
        return await work(transaction.objectStore('reads'))
      } catch (error) {
        transaction.abort()
        throw error
      }
    } catch (error) {
      if (!isWarned) console.warn('This browser keeps no answers for the next start', error)
      isWarned = true
    }
  }

  return {
    get(accountId, key) {
      const found = attempt('readonly', async reads => {
        const head: Head | undefined = await done(reads.get([accountId, key, 0]))
        for (let portion = 1; portion <= (head?.portions ?? 0); portion++) {
          const [list, rows]: Portion = await done(reads.get([accountId, key, portion]))
          head!.emptied[list]!.push(...rows)
        }
        const isOutdated = !!(await done(reads.get([accountId, key, OUTDATED])))
        return head && { ...head, isOutdated }
      })
      return Promise.race([found, impatience()])
    },

    put(accountId, key, read) {
      putting++
      return attempt('readwrite', async reads => {
        const lists: unknown[][] = []
        const emptied: unknown[][] = []
        const value = withoutLongLists(read.value, lists, emptied)
        const portions = lists.flatMap((rows, list) => inPortions(rows).map((some): Portion => [list, some]))
        const size = OWN_SIZE + lists.flat().length
        const order: Head['order'] = [read.storedAt, read.expiresAt, size]
        const head: Head = { ...read, value, emptied, portions: portions.length, order }
        await done(reads.delete(upTo(accountId, key)))
        for (const [index, part] of [head, ...portions].entries()) await done(reads.put(part, [accountId, key, index]))
        if (putting === 1) await prune(reads) // which looks at everything, so once for all that is stored together
      }).finally(() => putting--)
    },

    keys: async accountId => (await attempt('readonly', reads => findKeys(reads, accountId, () => true))) ?? [],

    outdate: (accountId, fits) =>
      attempt('readwrite', async reads => {
        for (const key of await findKeys(reads, accountId, fits)) reads.put(true, [accountId, key, OUTDATED])
      }),

    drop: (accountId, fits) =>
      attempt('readwrite', async reads => {
        for (const key of await findKeys(reads, accountId, fits)) reads.delete(upTo(accountId, key))
      }),
  }
}

async function findKeys(reads: IDBObjectStore, accountId: string, fits: (key: string) => boolean) {
  const keys = (await done(reads.index('order').getAllKeys())) as [string, string, number][]
  return keys.flatMap(([owner, key]) => (owner === accountId && fits(key) ? [key] : []))
}

async function prune(reads: IDBObjectStore) {
  const newestFirst = reads.index('order').openKeyCursor(null, 'prev')
  let total = 0
  for (let cursor = await done(newestFirst); cursor; cursor = await done(newestFirst)) {
    const [, expiresAt, size] = cursor.key as Head['order']
    const [accountId, key] = cursor.primaryKey as [string, string, number]
    if (total + size > TOTAL_SIZE || expiresAt < Date.now()) reads.delete(upTo(accountId, key))
    else total += size
    cursor.continue()
  }
}

function inPortions(rows: unknown[]) {
  const count = Math.ceil(rows.length / PORTION)
  return Array.from({ length: count }, (_, index) => rows.slice(index * PORTION, (index + 1) * PORTION))
}

/** Copies an answer with its long lists empty. The lists go into `lists`, and what takes their place into `emptied`. */
function withoutLongLists(value: unknown, lists: unknown[][], emptied: unknown[][]): unknown {
  if (Array.isArray(value)) {
    if (value.length <= PORTION) return value
    const empty: unknown[] = []
    lists.push(value)
    emptied.push(empty)
    return empty
  }
  if (!value || Object.getPrototypeOf(value) !== Object.prototype) return value
  return Object.fromEntries(
    Object.entries(value).map(([field, inner]) => [field, withoutLongLists(inner, lists, emptied)]),
  )
}
