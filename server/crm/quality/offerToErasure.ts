import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

const nothing = { contact_points: [] }

offerErasure({
  kind: 'CrmEnrichment',
  find: ({ ids }) => ({ customer_id: ids }),
  empty: ({ state }) => ({
    before: nothing,
    proposed: nothing,
    ...(state === 'PENDING' && { state: 'REJECTED' as const }),
  }),
})
