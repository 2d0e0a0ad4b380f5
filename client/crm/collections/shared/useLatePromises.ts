import { useAnswer } from '#client/core/data/useAnswer.ts'
import { listLatePromises } from '#client/crm/collections/data.ts'
import type { Day } from '#common/core/days.ts'

/** Promises of customers that were not kept, on the person's own records. */
export function useLatePromises(today: Day) {
  const { answer = [], isLoading } = useAnswer(
    () => listLatePromises({ today }),
    ({ entity }) => entity === 'CrmAccountingResource',
    today,
  )
  return { promises: answer, isLoading }
}
