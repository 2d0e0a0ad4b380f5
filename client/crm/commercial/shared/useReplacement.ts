import { useAnswer } from '#client/core/data/useAnswer.ts'
import { readReplacement } from '#client/crm/commercial/data.ts'

/** What the customer has accepted in place of an accepted quotation. Nothing if it holds, and undefined until that is known. */
export const useReplacement = (record_id: string | null) =>
  useAnswer(
    async () => record_id && (await readReplacement({ record_id, __fresh: true })),
    ({ entity }) => entity === 'CrmRecord',
    record_id ?? '',
  ).answer || null
