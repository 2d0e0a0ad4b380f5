import { useAnswer } from '#client/core/data/useAnswer.ts'
import { quoteLinkChoices } from '#client/crm/offers/data.ts'

/** What can be sent of a quotation now, and to whom. Another one that is accepted in its place changes that too. */
export const useLinkChoices = (record_id: string | null) =>
  useAnswer(
    async () => (record_id ? quoteLinkChoices({ record_id, __fresh: true }) : null),
    ({ entity }) => ['CrmCustomer', 'CrmQuotePdf', 'CrmRecord'].includes(entity),
    record_id ?? '',
  )
