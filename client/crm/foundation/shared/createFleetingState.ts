import { createListeners } from '#client/core/createListeners.ts'

/** When the connection is lost or comes back, another screen goes on with what is open. */
const HANDOVER_MS = 5000

interface Fleeting {
  isBusy: boolean
  problem?: unknown
}

/**
 * What lies in the memory of this page alone, and only for as long as a screen shows it. `reset` begins anew, and so does what was under
 * way before that: its answer comes too late.
 */
export function createFleetingState<State extends Fleeting>(empty: State, onReset: () => void) {
  let state = empty
  let generation = 0
  const listeners = createListeners(() => () => {
    setTimeout(() => listeners.isFollowed() || reset(), HANDOVER_MS)
  })
  const put = (next: State) => {
    state = next
    listeners.tell()
  }
  const show = (change: Partial<State>) => put({ ...state, ...change })
  const noteWork = (work: Fleeting) => put({ ...state, ...work })

  function reset(kept: Partial<State> = {}) {
    generation += 1
    onReset()
    put({ ...empty, ...kept })
  }
  /** Answers whether nothing was reset since. */
  function begin() {
    const begun = generation
    return () => begun === generation
  }
  async function work<Result>(task: () => Promise<Result>, take: (result: Result) => void) {
    const isStill = begin()
    noteWork({ isBusy: true, problem: undefined })
    try {
      const result = await task()
      if (isStill()) take(result)
    } catch (problem) {
      if (isStill()) noteWork({ isBusy: true, problem })
    }
    if (isStill()) put({ ...state, isBusy: false })
  }
  return { subscribe: listeners.subscribe, getSnapshot: () => state, show, reset, begin, work }
}
