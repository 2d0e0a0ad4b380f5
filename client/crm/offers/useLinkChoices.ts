import { useAnswer } from '#client/core/data/useAnswer.ts'
import { quoteLinkChoices } from '#client/crm/offers/data.ts'
import { isOfAgreement } from '#client/crm/records/shared/isOfAgreement.ts'

/** What can be sent of a quotation now, and to whom. Another one that is accepted in its place changes that too. */
export const useLinkChoices = (record_id: string | null) =>
  useAnswer(
    async () => (record_id ? quoteLinkChoices({ record_id, __fresh: true }) : null),
    change =>
      isOfAgreement(change) || ['CrmCustomer', 'CrmQuotePdf'].includes(change.entity) || change.id === record_id,
    record_id ?? '',
  )
