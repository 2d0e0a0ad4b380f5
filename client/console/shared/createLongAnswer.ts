import { followConsole } from '#client/console/shared/followConsole.ts'
import { createListeners } from '#client/core/createListeners.ts'
import { isAbortError } from '#client/core/http/requestErrors.ts'
import type { Page } from '#common/core/search.ts'

interface Part {
  text: string
  after: string | null
  __signal: AbortSignal
}

/** Whoever types has the list read once they pause. */
const PAUSE_MS = 220

/**
 * A long list that the server answers part by part, for the words of a search. Each read gives up the one before: what was
 * asked earlier never takes the place of what was asked later.
 */
export function createLongAnswer<Row>(load: (part: Part) => Promise<Page<Row>>) {
  const { subscribe, tell } = createListeners(() => {
    reload()
    const stop = followConsole(reload)
    return () => {
      stop()
      giveUp()
    }
  })
  let state = {
    text: '',
    rows: [] as readonly Row[],
    next: null as string | null,
    isLoading: true,
    error: undefined as unknown,
  }
  let reading = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined

  function show(change: Partial<typeof state>) {
    state = { ...state, ...change }
    tell()
  }
  function giveUp() {
    clearTimeout(timer)
    reading.abort()
  }

  /** Adds to the rows that are kept, until there are so many. */
  async function read(kept: readonly Row[], after: string | null, count = 0) {
    giveUp()
    const { signal } = (reading = new AbortController())
    show({ isLoading: true, error: undefined })
    try {
      let rows = kept
      let next = after
      do {
        const page = await load({ text: state.text.trim(), after: next, __signal: signal })
        if (signal.aborted) return
        rows = [...rows, ...page.rows]
        next = page.next
      } while (next && rows.length < count)
      show({ rows, next, isLoading: false })
    } catch (error) {
      if (!signal.aborted && !isAbortError(error)) show({ error, isLoading: false })
    }
  }
  const reload = () => void read([], null, state.rows.length)

  return {
    getSnapshot: () => state,
    subscribe,
    search(text: string) {
      giveUp()
      show({ text, isLoading: true })
      timer = setTimeout(() => void read([], null), text.trim() ? PAUSE_MS : 0)
    },
    loadMore: () => (state.next && !state.isLoading ? void read(state.rows, state.next) : undefined),
    reload,
  }
}
