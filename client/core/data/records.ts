import type { AnyRecord } from '#client/core/data/changes.ts'
import { deviceLists } from '#client/core/data/deviceLists.ts'
import { entityClient } from '#client/core/data/entityClient.ts'
import { isKept } from '#client/core/data/entityRestClient.ts'
import { invalidateAfterWrite } from '#client/core/data/readInvalidation.ts'
import { createRecordStore } from '#client/core/data/recordStore.ts'
import { request } from '#client/core/http/httpClient.ts'
import { forgetReads } from '#client/core/http/readThrough.ts'
import { refusalStatus } from '#client/core/http/requestErrors.ts'
import { isOwnTabEvent } from '#client/core/live/crossTabRelay.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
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

/** Lists that are closed to the person, or gone, leave their device, also if that happened while they were away. */
async function forgetClosedLists(workspaceId = getActiveWorkspaceId()) {
  const known = await deviceLists.findLists(workspaceId)
  if (!known.length) return
  const search = { query: { id: known }, limit: known.length }
  const open = await request<AnyRecord[]>('POST', '/entities/List/filter', search, undefined, {
    requestWorkspaceId: workspaceId,
  }).catch(error => {
    if (refusalStatus(error) === 403) return [] // it is the whole workspace
    throw error
  })
  const closed = known.filter(id => !open.some(list => list.id === id))
  if (!closed.length) return
  await deviceLists.forgetLists(closed)
  await forgetReads(key => closed.some(id => key.includes(`"${id}"`)))
}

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
  const tidy = (workspaceId?: string) => void forgetClosedLists(workspaceId).catch(() => {}) // the next connection tries again
  window.addEventListener('ririda:realtime-connected', ({ detail }) => {
    recordStore.reload({ onlyFailed: detail.isComplete })
    tidy()
  })
  window.addEventListener('workspace-access-changed', ({ detail }) => {
    recordStore.reload({ workspaceId: detail.workspaceId })
    tidy(detail.workspaceId)
  })
}
