import { callable } from '#client/core/data/serverFunctions.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { findUsualCurrency as find } from '#common/automations/rules/functions.ts'

const { findUsualCurrency } = callable({ findUsualCurrency: find })

/** In which currency the newest amounts are counted in a field, as conditions call it. Nothing if there are none, or no field is named. */
export function useHeldCurrency(field: string | false) {
  const read = async () => (field ? (await findUsualCurrency({ field })).currency : null)
  return useAnswer(read, undefined, field || '').answer
}
