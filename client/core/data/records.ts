import { entityClient } from '#client/core/data/entityClient.ts'
import { isKept } from '#client/core/data/entityRestClient.ts'
import { createRecordStore } from '#client/core/data/recordStore.ts'
import type { Kind } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'

/** What the screens of this page show. */
export const recordStore = createRecordStore(
  ({ entity, workspaceId }, { query, sort, limit, after, ...rest }, mayBeOld) =>
    entityClient.filter(entity, query, sort as SearchOf<Kind>['sort'], limit, {
      ...rest,
      includeSnapshot: true,
      planningCursor: after,
      requestWorkspaceId: workspaceId,
      mayBeOld,
      fresh: !mayBeOld,
    }),
  isKept,
)

/** Keeps what is shown in step with what this browser and others change. It has to run before anything is announced. */
export function followChanges() {
  window.addEventListener('ririda:entity-changed', ({ detail }) => recordStore.change(detail))
  window.addEventListener('ririda:realtime-connected', ({ detail }) =>
    recordStore.reload({ onlyFailed: detail.isComplete }),
  )
  window.addEventListener('workspace-access-changed', ({ detail }) =>
    recordStore.reload({ workspaceId: detail.workspaceId }),
  )
}
