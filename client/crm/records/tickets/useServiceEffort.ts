import { useMemo, useSyncExternalStore } from 'react'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { getServiceEffort } from '#client/crm/records/tickets/data.ts'
import type { Day } from '#common/core/days.ts'

export interface Period {
  from: Day
  to: Day
}

/** What the person has worked for a record in a period, also while they go on. */
export function useServiceEffort(record_id: string, { from, to }: Period) {
  const live = useMemo(
    () =>
      createLiveAnswer(
        () => getServiceEffort({ record_id, from, to, __fresh: true }),
        ({ id }, effort) => id === record_id || !!effort?.task_ids.includes(id ?? ''),
      ),
    [record_id, from, to],
  )
  return { ...useSyncExternalStore(live.subscribe, live.getSnapshot), reload: live.reload }
}
