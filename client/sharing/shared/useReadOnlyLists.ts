import { useSyncExternalStore } from 'react'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { findReadOnlyLists } from '#client/sharing/data.ts'

const known = new Map<string, ReturnType<typeof createLiveAnswer<string[]>>>()
const none: string[] = []

/** The lists of a workspace into which the signed-in person may put no task, for screens that ask where one is to go. */
export function useReadOnlyLists(workspace_id?: string) {
  const key = `${getAccountId()} ${workspace_id}`
  const live =
    known.get(key) ??
    createLiveAnswer(
      () => findReadOnlyLists({ workspace_id, __fresh: true }),
      ({ entity }) => entity === 'List',
    )
  known.set(key, live)
  return useSyncExternalStore(live.subscribe, live.getSnapshot).answer ?? none
}
