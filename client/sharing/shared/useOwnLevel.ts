import { useSyncExternalStore } from 'react'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { readOwnLevel } from '#client/sharing/data.ts'
import type { Level } from '#common/access/reach.ts'
import type { SharedItem } from '#common/sharing/functions.ts'

const known = new Map<string, ReturnType<typeof createLiveAnswer<Level>>>()

/** How far the signed-in person gets on an item. Missing until the server has said so for the first time. */
export function useOwnLevel({ kind, id }: SharedItem) {
  const key = [getAccountId(), kind, id].join(' ')
  const live =
    known.get(key) ??
    createLiveAnswer(
      () => readOwnLevel({ kind, id, __fresh: true }),
      change => change.id === id,
    )
  known.set(key, live)
  return useSyncExternalStore(live.subscribe, live.getSnapshot).answer
}
