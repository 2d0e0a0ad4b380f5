import { useMemo, useSyncExternalStore } from 'react'
import { isToReadAgain } from '#client/core/data/changes.ts'
import { entityRestClient } from '#client/core/data/entityRestClient.ts'
import { createLiveList } from '#client/core/data/liveList.ts'
import type { PastChange } from '#common/core/history.ts'
import type { Kind } from '#common/core/records.ts'

const PAGE = 50

function openHistory(entity: Kind, id: string, workspaceId?: string) {
  const options = { requestWorkspaceId: workspaceId }
  const list = createLiveList(
    {},
    (after, limit = PAGE) => entityRestClient.history(entity, id, { after, limit }, options),
    () => [],
  )
  function start() {
    const watching = new AbortController()
    const { signal } = watching
    window.addEventListener(
      'ririda:entity-changed',
      ({ detail }) =>
        detail.entity === entity && detail.phase !== 'optimistic' && (detail.id ?? id) === id && list.reload(),
      { signal },
    )
    window.addEventListener('workspace-access-changed', list.reload, { signal })
    window.addEventListener(
      'ririda:realtime-connected',
      ({ detail }) => isToReadAgain(detail, { error: list.getState().error }) && list.reload(),
      { signal },
    )
    list.reload()
    return () => watching.abort()
  }
  let stop: () => void
  return {
    ...list,
    subscribe: (listener: () => void) => {
      if (!list.isWatched()) stop = start()
      const leave = list.subscribe(listener)
      return () => {
        leave()
        if (!list.isWatched()) stop()
      }
    },
  }
}

/** What has become of the fields of a record whose `history` its kind keeps: the newest change first, page by page. */
export function useHistory<K extends Kind>(entity: K, id: string, { workspaceId }: { workspaceId?: string } = {}) {
  const history = useMemo(() => openHistory(entity, id, workspaceId), [entity, id, workspaceId])
  const { records, hasMore, isLoading, error } = useSyncExternalStore(history.subscribe, history.getState)
  const { loadMore, reload } = history
  return { changes: records as PastChange<K>[], hasMore, isLoading, error, loadMore, reload }
}
