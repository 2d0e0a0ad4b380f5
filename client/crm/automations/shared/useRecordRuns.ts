import { useMemo, useSyncExternalStore } from 'react'
import { createLivePages } from '#client/core/data/createLivePages.ts'
import { listRecordRuns } from '#client/crm/automations/data.ts'
import type { AutomationEventType } from '#common/automations/catalogue/events.ts'
import type { RecordRun } from '#common/crm/automations/functions.ts'

/** What rules have done about a record, or only what has followed from one sort of event. */
export function useRecordRuns(record_id: string, event?: AutomationEventType) {
  const pages = useMemo(
    () =>
      createLivePages<RecordRun>(
        after => listRecordRuns({ record_id, event, after, __fresh: true }),
        change => change.entity === 'CrmRecord' && change.id === record_id,
      ),
    [record_id, event],
  )
  const { records: runs, hasMore, isLoading, error } = useSyncExternalStore(pages.subscribe, pages.getState)
  const { loadMore, reload } = pages
  return { runs, hasMore, isLoading, error, loadMore, reload }
}

export type RecordRuns = ReturnType<typeof useRecordRuns>
