import { useMemo, useSyncExternalStore } from 'react'
import { createLivePages } from '#client/core/data/createLivePages.ts'
import { followedKinds } from '#client/crm/records/shared/activityViews.ts'
import { getCrmActivity } from '#client/crm/records/shared/recordPeople.ts'

/** One of both. */
export interface ActivitySubject {
  record_id?: string
  customer_id?: string
}

/** What has become of a record, or of a customer with all its records: the newest first, page by page, and live. */
export function useCrmActivity({ record_id, customer_id }: ActivitySubject) {
  const pages = useMemo(
    () =>
      createLivePages(
        (after, limit) => getCrmActivity({ record_id, customer_id, after, limit, __fresh: true }),
        ({ entity, id }) =>
          followedKinds.has(entity) ||
          (entity === 'CrmRecord' && (!record_id || id === record_id)) ||
          (entity === 'CrmCustomer' && id === customer_id),
      ),
    [record_id, customer_id],
  )
  const { records, hasMore, isLoading, error } = useSyncExternalStore(pages.subscribe, pages.getState)
  return {
    events: records,
    hasMore,
    isLoading,
    error,
    loadMore: pages.loadMore,
    reload: pages.reload,
  }
}
