import { ERASED_NAME } from '#common/crm/customers/records.ts'
import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

const nothing = { contact_points: [] }

offerErasure({
  kind: 'CrmEnrichment',
  find: ({ ids }) => ({ customer_id: ids }),
  empty: ({ state }) => ({
    before: nothing,
    proposed: nothing,
    source_evidence: ERASED_NAME,
    decision_evidence: null,
    ...(state === 'PENDING' && { state: 'REJECTED' as const }),
  }),
})
