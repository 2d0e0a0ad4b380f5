import { createListeners } from '#client/core/createListeners.ts'
import { type EntityChangeEvent, isToReadAgain } from '#client/core/data/changes.ts'
import { isAbortError } from '#client/core/http/requestErrors.ts'

export interface LiveAnswer<Answer> {
  /** Missing until the server has answered for the first time. */
  answer?: Answer
  /** Why the newest answer is not there. */
  error?: unknown
}

/** One change often brings several notices. */
const PAUSE_MS = 150

/**
 * What a function of the server answers, read again whenever something changes that `concerns` it, for as long as a screen
 * shows it. Screens use it through `useAnswer` or `createSharedAnswers`, and read records themselves with `useRecords`.
 */
export function createLiveAnswer<Answer>(
  read: () => Promise<Answer>,
  concerns: (change: EntityChangeEvent, answer?: Answer) => boolean,
) {
  const { subscribe, tell, isFollowed } = createListeners(start)
  let state: LiveAnswer<Answer> = {}
  let newest = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  /** Shows something else, and whatever is on its way from the server is too old by now. */
  function show(next: LiveAnswer<Answer>) {
    newest++
    state = next
    tell()
  }

  async function load(isSecondTry = false) {
    const number = ++newest
    try {
      const answer = await read()
      if (number === newest) show({ answer })
    } catch (error) {
      if (number !== newest) return
      if (!isAbortError(error)) show({ ...state, error })
      // A session that has just been renewed gives up what was asked before, and nobody else would ask again.
      else if (!isSecondTry && isFollowed()) timer = setTimeout(load, PAUSE_MS, true)
    }
  }

  function start() {
    const watching = new AbortController()
    const { signal } = watching
    const loadSoon = () => {
      clearTimeout(timer)
      timer = setTimeout(load, PAUSE_MS)
    }
    window.addEventListener(
      'ririda:entity-changed',
      ({ detail }) => detail.phase !== 'optimistic' && concerns(detail, state.answer) && loadSoon(),
      { signal },
    )
    window.addEventListener('workspace-access-changed', loadSoon, { signal })
    window.addEventListener('ririda:realtime-connected', ({ detail }) => isToReadAgain(detail, state) && loadSoon(), {
      signal,
    })
    void load()
    return () => {
      clearTimeout(timer)
      watching.abort()
    }
  }

  return {
    getSnapshot: () => state,
    show,
    reload: () => void load(),
    subscribe,
  }
}
