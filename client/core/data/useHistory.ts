import { useMemo, useSyncExternalStore } from 'react'
import { createLivePages } from '#client/core/data/createLivePages.ts'
import { entityRestClient } from '#client/core/data/entityRestClient.ts'
import type { Kind } from '#common/core/records.ts'

/** What has become of the fields of a record whose `history` its kind keeps: the newest change first, page by page. */
export function useHistory<K extends Kind>(entity: K, id: string, { workspaceId }: { workspaceId?: string } = {}) {
  const history = useMemo(
    () =>
      createLivePages(
        (after, limit) => entityRestClient.history(entity, id, { after, limit }, { requestWorkspaceId: workspaceId }),
        change => change.entity === entity && (change.id ?? id) === id,
      ),
    [entity, id, workspaceId],
  )
  const { records, hasMore, isLoading, error } = useSyncExternalStore(history.subscribe, history.getState)
  const { loadMore, reload } = history
  return { changes: records, hasMore, isLoading, error, loadMore, reload }
}
