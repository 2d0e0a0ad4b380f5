import { deviceLists } from '#client/core/data/deviceLists.ts'
import { entityClient } from '#client/core/data/entityClient.ts'
import { isKept } from '#client/core/data/entityRestClient.ts'
import { invalidateAfterWrite } from '#client/core/data/readInvalidation.ts'
import { createRecordStore } from '#client/core/data/recordStore.ts'
import { isOwnTabEvent } from '#client/core/live/crossTabRelay.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import type { Kind } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'

/** What the screens of this page show. */
export const recordStore = createRecordStore(
  ({ entity, workspaceId }, { query, sort, limit, after, ...rest }, onKnown) =>
    entityClient.filter(entity, query, sort as SearchOf<Kind>['sort'], limit, {
      ...rest,
      includeSnapshot: true,
      planningCursor: after,
      requestWorkspaceId: workspaceId,
      fresh: !onKnown,
      onKnown,
      staleIfError: false, // a list has to know that it is old, so that it is read again later
    }),
  isKept,
  deviceLists,
)

registerAccountCleanup(() => recordStore.clear())

/**
 * Keeps what is shown, and what is served again, in step with the changes that this browser and others make. It has to run
 * before any of them is announced.
 */
export function followChanges() {
  window.addEventListener('ririda:entity-changed', event => {
    const change = event.detail
    // What another tab only expects might never be settled here: that tab may be closed before.
    if (change.phase && change.phase !== 'confirmed' && !isOwnTabEvent(event)) return
    // A change that failed here may have reached the server all the same.
    if (change.phase && change.phase !== 'optimistic') invalidateAfterWrite(change.entity, change.id ?? undefined)
    recordStore.change(change)
  })
  window.addEventListener('ririda:realtime-connected', ({ detail }) =>
    recordStore.reload({ onlyFailed: detail.isComplete }),
  )
  window.addEventListener('workspace-access-changed', ({ detail }) =>
    recordStore.reload({ workspaceId: detail.workspaceId }),
  )
}
