import { useSyncExternalStore } from 'react'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'

/** A hook for live answers that several screens share. Each account has its own, for whatever the server is asked `about`. */
export function createSharedAnswers<Answer, About extends (string | undefined)[]>(
  read: (...about: About) => Promise<Answer>,
  concerns: (change: EntityChangeEvent, about: NoInfer<About>) => boolean,
) {
  const known = new Map<string, ReturnType<typeof createLiveAnswer<Answer>>>()
  return function useSharedAnswer(...about: About) {
    const key = [getAccountId(), ...about].join(' ')
    const live =
      known.get(key) ??
      createLiveAnswer(
        () => read(...about),
        change => concerns(change, about),
      )
    known.set(key, live)
    const { subscribe, getSnapshot, reload } = live
    return { ...useSyncExternalStore(subscribe, getSnapshot), reload }
  }
}
