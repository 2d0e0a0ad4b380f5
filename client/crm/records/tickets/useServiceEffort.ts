import { useAnswer } from '#client/core/data/useAnswer.ts'
import { getServiceEffort } from '#client/crm/records/tickets/data.ts'
import type { Day } from '#common/core/days.ts'

export interface Period {
  from: Day
  to: Day
}

/** What the person has worked for a record in a period, also while they go on. */
export const useServiceEffort = (record_id: string, { from, to }: Period) =>
  useAnswer(
    () => getServiceEffort({ record_id, from, to, __fresh: true }),
    ({ id }, effort) => id === record_id || !!effort?.task_ids.includes(id ?? ''),
    `${record_id} ${from} ${to}`,
  )
