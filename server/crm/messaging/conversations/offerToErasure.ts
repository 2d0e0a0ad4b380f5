import { ERASED_NAME } from '#common/crm/customers/records.ts'
import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

// What they have written stays. Whoever writes from there again is somebody new.
offerErasure({
  kind: 'CrmConversation',
  find: ({ ids }) => ({ customer_id: ids }),
  empty: ({ channel }) => ({ contact: null, phone: null, ...(channel !== 'PORTAL' && { label: ERASED_NAME }) }),
})
