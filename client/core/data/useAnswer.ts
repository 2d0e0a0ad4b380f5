import { useCallback, useState, useSyncExternalStore } from 'react'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createLiveAnswer, type LiveAnswer } from '#client/core/data/createLiveAnswer.ts'

const nothing = () => false

/**
 * What the server answers while a screen is open, read again whenever something changes that `concerns` it. Both stay those with which the
 * screen has begun.
 */
export function useAnswer<Answer>(
  read: () => Promise<Answer>,
  concerns: (change: EntityChangeEvent, answer?: Answer) => boolean = nothing,
) {
  const [{ subscribe, getSnapshot, reload, show }] = useState(() => createLiveAnswer(read, concerns))
  const state = useSyncExternalStore(subscribe, getSnapshot)
  /** As it was when the person asked again: each answer is a new one. */
  const [asked, setAsked] = useState<LiveAnswer<Answer>>()
  const askAgain = useCallback(() => {
    setAsked(getSnapshot())
    reload()
  }, [getSnapshot, reload])
  return {
    ...state,
    isLoading: state === asked || (state.answer === undefined && !state.error),
    show,
    /** Reads it again while the person goes on looking at the one before. */
    refresh: reload,
    reload: askAgain,
  }
}
