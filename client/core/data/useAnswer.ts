import { useState, useSyncExternalStore } from 'react'
import { createLiveAnswer, type LiveAnswer } from '#client/core/data/createLiveAnswer.ts'

/** What the server answers while a screen is open. `read` stays the one that the screen has begun with. */
export function useAnswer<Answer>(read: () => Promise<Answer>) {
  const [{ subscribe, getSnapshot, reload, show }] = useState(() => createLiveAnswer(read, () => false))
  const state = useSyncExternalStore(subscribe, getSnapshot)
  /** As it was when the person asked again: each answer is a new one. */
  const [asked, setAsked] = useState<LiveAnswer<Answer>>()
  return {
    ...state,
    isLoading: state === asked || (state.answer === undefined && !state.error),
    show,
    /** Reads it again while the person goes on looking at the one before. */
    refresh: reload,
    reload: () => {
      setAsked(state)
      reload()
    },
  }
}
