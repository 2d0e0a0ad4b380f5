import { createBatches } from '#client/core/data/createBatches.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { readReplaced } from '#client/crm/records/shared/data.ts'
import { isOfAgreement } from '#client/crm/records/shared/isOfAgreement.ts'

/** Whether the customer has accepted another quotation in place of this one. Undefined until that is known. */
export const useIsReplaced = createBatches(ids => {
  const live = createLiveAnswer(() => readReplaced({ record_id: [...ids], __fresh: true }), isOfAgreement)
  return { subscribe: live.subscribe, find: id => live.getSnapshot().answer?.includes(id) }
})
