import { useAnswer } from '#client/core/data/useAnswer.ts'
import { readReplacement } from '#client/crm/commercial/data.ts'
import { isOfAgreement } from '#client/crm/records/shared/isOfAgreement.ts'
import type { RecordOf } from '#common/core/records.ts'

type Quotation = Pick<RecordOf<'CrmRecord'>, 'id' | 'status' | 'amends_id' | 'quote_version'>

/** All others were never accepted, and amend nothing. */
const canBeReplaced = ({ status, amends_id, quote_version = 1 }: Quotation) =>
  status === 'ACCEPTED' || !!amends_id || quote_version > 1

/**
 * What the customer has accepted in place of an accepted quotation, or of the one that an amendment would take the place of. Nothing if there is
 * none, and undefined until that is known.
 */
export function useReplacement(quotation: Quotation | undefined) {
  const record_id = quotation && canBeReplaced(quotation) ? quotation.id : null
  const { answer, isLoading } = useAnswer(
    async () => record_id && (await readReplacement({ record_id, __fresh: true })),
    isOfAgreement,
    record_id ?? '',
  )
  return record_id && isLoading ? undefined : answer || null
}
