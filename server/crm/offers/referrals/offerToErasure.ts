import { ERASED_NAME } from '#common/crm/customers/records.ts'
import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

// Whoever was recommended is the customer of the lead.
offerErasure({
  kind: 'PortalReferral',
  async find({ ids }, c) {
    const leads = await c.asSystem.list('CrmRecord', { query: { kind: 'LEAD', customer_id: ids }, limit: 10_000 })
    return { record_id: leads.map(({ id }) => id) }
  },
  empty: () => ({ name: ERASED_NAME }),
})
