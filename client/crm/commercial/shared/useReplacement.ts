import { useAnswer } from '#client/core/data/useAnswer.ts'
import { readReplacement } from '#client/crm/commercial/data.ts'
import type { RecordOf } from '#common/core/records.ts'

type Quotation = Pick<RecordOf<'CrmRecord'>, 'id' | 'status' | 'amends_id'>

/**
 * What the customer has accepted in place of an accepted quotation, or of the one that an amendment would take the place of. Nothing if there is
 * none, and undefined until that is known.
 */
export function useReplacement(quotation: Quotation | undefined) {
  const record_id = quotation && (quotation.status === 'ACCEPTED' || quotation.amends_id) ? quotation.id : null
  const { answer, isLoading } = useAnswer(
    async () => record_id && (await readReplacement({ record_id, __fresh: true })),
    ({ entity }) => entity === 'CrmRecord',
    record_id ?? '',
  )
  return record_id && isLoading ? undefined : answer || null
}
