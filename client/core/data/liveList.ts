import type { AnyRecord, EntityChangeEvent } from '#client/core/data/changes.ts'
import { partAfter, withChanges } from '#client/core/data/withChanges.ts'
import { isSame } from '#common/core/isSame.ts'
import { type Counts, fits, type Page, type PageSearch } from '#common/core/search.ts'

export interface ListState {
  /** What is loaded, in order. A record stays the same object until it changes. */
  records: AnyRecord[]
  /** How many records hold each value of the field that the search counts by, loaded or not. */
  counts?: Counts
  hasMore: boolean
  /** The server has not answered yet. */
  isLoading: boolean
  /** What is there comes from a list that leaves out fields, and the rest is still to be read. */
  isPart?: boolean
  error: Error | null
}

/** An answer from earlier comes with the reason why there is no newer one. */
export type ListPage = Page<AnyRecord> & { error?: Error }

/** Reads the page that begins after a place, with as many rows as the search asks for unless told otherwise. */
type ReadPage = (after: string | null, limit?: number) => Promise<ListPage>

/** The record as the server has confirmed it, if some list has loaded it. */
type FindRecord = (id: string) => AnyRecord | undefined

export type LiveList = ReturnType<typeof createLiveList>

/**
 * The records that fit a search, as far as they are loaded. What the server has confirmed goes into its rows, and what is
 * still on its way (`getPending`) lies over them.
 */
export function createLiveList(
  search: PageSearch,
  readPage: ReadPage,
  getPending: () => readonly EntityChangeEvent[],
  known: AnyRecord[] = [],
  findAnywhere: FindRecord = () => undefined,
  isPart = () => false,
) {
  const { countBy } = search
  const listeners = new Set<() => void>()
  const missed = new Set<EntityChangeEvent[]>() // of each reading under way: what is confirmed meanwhile
  let rows = known
  let end: AnyRecord | undefined // the last row of the last page, if more follow
  let next: string | null = null
  let isRead = false
  let index: { rows: AnyRecord[]; byId: Map<string, AnyRecord> } | undefined
  let rest: Counts = {} // how many are not loaded
  let state: ListState = {
    records: rows,
    counts: undefined,
    hasMore: false,
    isLoading: true,
    isPart: isPart(),
    error: null,
  }
  // What somebody has just put here need not wait for the rest.
  if (!countBy) state.records = withChanges(rows, search, getPending())

  function find(id: string) {
    if (index?.rows !== rows) index = { rows, byId: new Map(rows.map(row => [row.id, row])) }
    return index.byId.get(id)
  }

  /** The loaded part of the list after some changes, and what these have moved behind it. */
  function change(changes: readonly EntityChangeEvent[]) {
    const [loaded, beyond] = partAfter(end, withChanges(rows, search, changes), search)
    return [loaded, beyond.filter(({ id }) => find(id))] as const
  }

  /** Counts on after some changes of records that are not loaded here, but in another list. */
  function countUnloaded(counts: Counts, changes: readonly EntityChangeEvent[], shown: AnyRecord[], seen: FindRecord) {
    const unloaded = changes.filter(({ id }) => id && !find(id) && !shown.some(row => row.id === id))
    if (!end || !countBy || !unloaded.length) return counts
    const before = [...new Set(unloaded.map(({ id }) => id!))].flatMap(id => seen(id) ?? [])
    const after = withChanges(before, search, unloaded)
    const fitting = before.filter(row => fits(row, search))
    return sum(sum(counts, countValues(fitting, countBy), -1), countValues(after, countBy))
  }

  /** Takes in what the server has confirmed. `seen` finds records as they were before. */
  function confirm(changes: readonly EntityChangeEvent[], seen?: FindRecord) {
    const [loaded, beyond] = change(changes)
    const stays = new Set(loaded.map(({ id }) => id))
    const isAllLoaded = changes.every(({ id }) => id && find(id) && stays.has(id))
    if (countBy) rest = sum(rest, countValues(beyond, countBy))
    if (seen) rest = countUnloaded(rest, changes, loaded, seen)
    rows = loaded
    // Only the server can tell for certain what holds these words, or what others say of it.
    if (search.text || search.marks) soon(readAll)
    else if (end && countBy && !isAllLoaded) soon(recount)
  }

  function show({ isLoading, error }: Pick<ListState, 'isLoading' | 'error'> = state) {
    const pending = getPending()
    const [records, beyond] = change(pending)
    const counted = countBy
      ? countUnloaded(sum(rest, countValues([...records, ...beyond], countBy)), pending, records, findAnywhere)
      : {}
    // As long as the server has not answered, nobody can say that there are none.
    const counts = countBy && (isRead || Object.keys(counted).length) ? counted : undefined
    const shown: ListState = {
      records: isSameList(records, state.records) ? state.records : records,
      counts: isSame(counts, state.counts) ? state.counts : counts,
      hasMore: !!end,
      isLoading,
      isPart: !isRead && isPart(),
      error,
    }
    if (isSameList(Object.values(shown), Object.values(state))) return
    state = shown
    for (const listener of listeners) listener()
  }

  /** Reads one page or more, until there are as many rows as wanted. */
  async function read(after: string | null, wanted: number) {
    const changes: EntityChangeEvent[] = []
    missed.add(changes)
    try {
      const found: AnyRecord[] = []
      let first: Page<AnyRecord> | undefined
      let last: ListPage
      do {
        last = await readPage(after)
        first ??= last
        after = last.next
        for (const row of last.rows) {
          const held = find(row.id)
          found.push(held && isSame(held, row) ? held : row)
        }
      } while (last.hasMore && after && found.length < wanted)
      return { found, first, last, changes }
    } finally {
      missed.delete(changes)
    }
  }

  function take(found: AnyRecord[], last: ListPage, changes: EntityChangeEvent[]) {
    next = last.next
    end = last.hasMore && last.next ? last.rows.at(-1) : undefined
    if (!end) rest = {}
    rows = found
    isRead = true
    if (changes.length) confirm(changes)
    show({ isLoading: false, error: last.error ?? null })
  }

  async function readAll() {
    due.delete(readAll) // who asks from now on may know of something that this answer lacks
    const { found, first, last, changes } = await read(null, rows.length)
    rest = countRest(first, found)
    take(found, last, changes)
  }

  async function readMore() {
    if (end) {
      const { found, last, changes } = await read(next, 0)
      const added = found.filter(({ id }) => !find(id))
      if (countBy) rest = sum(rest, countValues(added, countBy), -1)
      take([...rows, ...added], last, changes)
    }
    due.delete(readMore)
  }

  async function recount() {
    due.delete(recount)
    if (!end) return
    rest = countRest(await readPage(null, 1), rows)
    show()
  }

  const countRest = ({ counts = {} }: Page<AnyRecord>, loaded: AnyRecord[]) =>
    countBy ? sum(counts, countValues(loaded, countBy), -1) : {}

  function clear() {
    rows = []
    end = undefined
    rest = {}
    isRead = false
  }

  type Step = () => Promise<void>
  const due = new Set<Step>()
  let turn = Promise.resolve()

  /** One reading goes after the other, and none waits twice. */
  function plan(step: Step) {
    if (due.has(step)) return
    due.add(step)
    turn = turn.then(step).catch((error: Error) => {
      due.delete(step)
      if (isRefusal(error)) clear() // the person may not see them any more
      show({ isLoading: false, error })
    })
  }

  const timers = new Map<Step, ReturnType<typeof setTimeout>>()
  function soon(step: Step) {
    if (timers.has(step)) return
    const start = () => {
      timers.delete(step)
      plan(step)
    }
    timers.set(step, setTimeout(start, 300))
  }

  return {
    search,
    getState: () => state,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    /** All that is loaded and confirmed, as one page. Nothing before the first answer. */
    getPage: (): Page<AnyRecord> | undefined =>
      isRead
        ? { rows, hasMore: !!end, next, counts: countBy ? sum(rest, countValues(rows, countBy)) : undefined }
        : undefined,
    isWatched: () => listeners.size > 0,
    find,
    reload: () => plan(readAll),
    loadMore: () => plan(readMore),
    forget() {
      clear()
      show({ isLoading: true, error: null })
    },

    /** Takes in what the server has confirmed, and shows again what is on its way. */
    apply(confirmed: EntityChangeEvent[], seen?: FindRecord) {
      for (const changes of missed) changes.push(...confirmed)
      if (confirmed.length) confirm(confirmed, seen)
      show()
    },
  }
}

const isRefusal = (error: Error & { response?: { status: number } }) =>
  error.response?.status === 403 || error.response?.status === 404

const isSameList = (one: unknown[], other: unknown[]) =>
  one === other || (one.length === other.length && one.every((each, index) => each === other[index]))

function countValues(records: AnyRecord[], field: string) {
  const counts: Counts = {}
  for (const record of records) {
    const value = (record as { [field: string]: string | string[] | null })[field] ?? []
    const values = [value].flat()
    for (const each of values.length ? values : ['']) counts[each] = (counts[each] ?? 0) + 1
  }
  return counts
}

/** Adds the second counts as often as told to the first, and leaves out what comes to nothing. */
function sum(one: Counts, other: Counts, times = 1) {
  const all = { ...one }
  for (const [value, count] of Object.entries(other)) all[value] = (all[value] ?? 0) + times * count
  return Object.fromEntries(Object.entries(all).filter(([, count]) => count > 0))
}
