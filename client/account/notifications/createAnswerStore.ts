import { createListeners } from '#client/core/createListeners.ts'
import { type DetailOf, isToReadAgain } from '#client/core/data/changes.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'

export interface AnswerState<Answer> {
  /** What the server has said last. */
  answer?: Answer
  /** Why the last reading has failed. */
  error?: unknown
}

/**
 * What the server answers to one question. It is asked again whenever `follow` says so, and when that may have been missed, for as long as a
 * screen shows it.
 */
export function createAnswerStore<Answer>(ask: () => Promise<Answer>, follow: (reload: () => void) => () => void) {
  let state: AnswerState<Answer> = {}
  let newest = 0
  const { subscribe, tell } = createListeners(() => {
    const stop = follow(() => void reload())
    window.addEventListener('ririda:realtime-connected', followConnection)
    void reload()
    return () => {
      window.removeEventListener('ririda:realtime-connected', followConnection)
      stop()
    }
  })

  function show(next: AnswerState<Answer>) {
    newest++ // what is on its way is older
    state = next
    tell()
  }

  async function reload() {
    const reading = ++newest
    try {
      const answer = await ask()
      if (reading === newest) show({ answer })
    } catch (error) {
      if (reading === newest) show({ ...state, error })
    }
  }
  const followConnection = ({ detail }: CustomEvent<DetailOf<'ririda:realtime-connected'>>) => {
    if (isToReadAgain(detail, state)) void reload()
  }
  registerAccountCleanup(() => show({}))

  return {
    reload,
    /** Takes in what another call has answered. */
    set: (answer: Answer) => show({ answer }),
    getSnapshot: () => state,
    subscribe,
  }
}

/** For `follow`: asks again after any of these events. */
export const after =
  (...events: (keyof WindowEventMap)[]) =>
  (reload: () => void) => {
    for (const event of events) window.addEventListener(event, reload)
    return () => {
      for (const event of events) window.removeEventListener(event, reload)
    }
  }
