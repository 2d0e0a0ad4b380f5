import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

// The shop goes on to know them by its own number, which says nothing here.
offerErasure({ kind: 'CrmStoreBuyer', find: ({ ids }) => ({ customer_id: ids }) })
