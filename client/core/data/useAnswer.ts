import { useCallback, useMemo, useState, useSyncExternalStore } from 'react'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createLiveAnswer, type LiveAnswer } from '#client/core/data/createLiveAnswer.ts'

const nothing = () => false

/**
 * What the server answers while a screen is open, read again whenever something changes that `concerns` it. `key` says what is asked:
 * with another one the answer before is gone at once. Until then `read` and `concerns` stay those with which it has begun.
 */
export function useAnswer<Answer>(
  read: () => Promise<Answer>,
  concerns: (change: EntityChangeEvent, answer?: Answer) => boolean = nothing,
  key?: string,
) {
  // oxlint-disable-next-line react-hooks/exhaustive-deps -- the key stands for what is read
  const { subscribe, getSnapshot, reload, show } = useMemo(() => createLiveAnswer(read, concerns), [key])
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
